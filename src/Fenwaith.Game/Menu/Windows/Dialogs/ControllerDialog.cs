namespace Fenwaith.Game;

/// <summary>Guides the player through setting up a motion controller: permission, connection, and then its buttons.</summary>
public sealed class ControllerDialog(MessageWindow window)
{
    private const double PollIntervalSeconds = 0.1;

    public void Offer() => window.Show(SystemMessages.SetUpController, SetUp);

    private void SetUp()
    {
        if (ExternalServices.Permissions.IsGranted(IMotionController.Permission)) Connect();
        else AskForPermission();
    }

    public void AskForPermission() => window.Show(SystemMessages.ControllerPermission, RequestPermission);

    private static void RequestPermission() =>
        ExternalServices.Permissions.RequestPermission(IMotionController.Permission, static isGranted =>
        {
            if (!isGranted) return;
            ExternalServices.MotionController.Start();
            MenuMessageWindow.Open()?.Controller.Connect(); // the scene, and with it the window, may have changed in the meantime
        });

    public void Connect()
    {
        window.Show(SystemMessages.ControllerWaiting);
        window.Begin(WaitForController());
    }

    private IEnumerator<Wait> WaitForController()
    {
        while (window.IsLatest(SystemMessages.ControllerWaiting))
        {
            if (ExternalServices.MotionController.IsConnected)
            {
                window.Hide();
                GameWindow.ControllerKeys.Show<ControllerKeyEditor>()?.Show();
                yield break;
            }
            yield return Wait.ForSeconds(PollIntervalSeconds);
        }
    }
}
