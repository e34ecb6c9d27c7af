/*
 * Hides the optional permission window, then tries to load the next scene shortly after starting.
 * If that load returns false, the window appears and an analytics event is sent. Status messages
 * collect in an optional label.
 */
namespace Fenwaith.Game;

/// <summary>First screen of a build with separate content. Loads the menu, or says how to get the missing file.</summary>
public sealed partial class ObbLoaderPanel : Panel
{
    private const double LoadDelaySeconds = 0.01, QuitDelaySeconds = 0.3;

    public string NextScene { get; init; } = AppConstant.SceneMainMenu;
    public Label? InfoLabel { get; init; }
    public Node? DownloadButton { get; init; }
    public Node? PermissionWindow { get; init; }

    public override void OnCreated()
    {
        if (PermissionWindow != null) DeActivate(PermissionWindow);
        ExceptionHandler.Setup();
        Log("created");
    }

    public override void OnStarted() => RunAfter(LoadDelaySeconds, LoadNextScene);

    private void LoadNextScene()
    {
        Log("loads " + NextScene);
        if (Scenes.Load(NextScene)) return;
        if (PermissionWindow != null) Activate(PermissionWindow);
        // Sent whether or not a window is assigned, but only if a back end exists.
        BackEndManager.Instance?.Developers.SendAnalytics("Show Permission Window");
    }

    public void OnClickDownload()
    {
        App.OpenLink(AppSettings.Current.DownloadAddress);
        DeActivate(DownloadButton);
    }

    /// <summary>
    /// Appends, so earlier messages stay in the label; without a label, the text is dropped.
    /// </summary>
    public void ShowMessage(string message) => InfoLabel?.Text += "\n" + message;
    public void HandleExternalStorageError() => ShowMessage("Sorry, external storage is not available.");
    public void QuitApp() => RunAfter(QuitDelaySeconds, App.Quit);

    /// <summary>
    /// Inside this class, the method's name hides the engine's logger, hence the qualified call.
    /// </summary>
    private static void Log(string text) => Engine.Log.Info("ObbLoader: " + text);
}
