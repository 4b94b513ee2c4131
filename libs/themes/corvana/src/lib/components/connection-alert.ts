import type { AlertController } from '@ionic/angular/alert-controller';

/** Tells that the server could not be reached. Resolves as soon as the alert is on the screen. */
export async function showConnectionAlert(alerts: AlertController): Promise<void> {
  const alert = await alerts.create({
    header: 'Falha de conexão',
    message: 'Ocorreu um problema, por favor tente novamente',
    buttons: ['OK'],
  });
  await alert.present();
}
