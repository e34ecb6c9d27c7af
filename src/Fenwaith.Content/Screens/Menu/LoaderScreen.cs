namespace Fenwaith.Content;

/// <summary>The first screen of builds whose content is stored in a separate file.</summary>
public static class LoaderScreen
{
    [Scene("SceneObbLoader")]
    internal static Node BuildScene() => Build(AppConstant.SceneMainMenu);

    /// <summary>A scene that opens the menu at once, without showing anything.</summary>
    [Scene("SceneMenuLoader")]
    internal static Node BuildMenuLoader() => new("Loader") { new MenuDynaLoader() };

    /// <param name="nextScene">The scene to open next.</param>
    public static Node Build(string nextScene)
    {
        ObbLoaderPanel loader = null!;
        var window = Dialogs.BuildMessage("PermissionWindow", controller: null, IconSet.Warning, Theme.PrimaryColor, UiText.GameCantStart,
            Dialogs.BuildMessageText(UiText.FilesAreMissing),
            Layout.BuildWrappedText(out var infoLabel, Theme.BodyFontSize, Theme.MutedText),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Quit, () => loader.QuitApp()),
                Buttons.BuildPrimaryAnswerButton(UiText.Download, () => loader.OnClickDownload()).AssignTo(out var downloadButton)));
        loader = new() { nextScene = nextScene, labelInfo = infoLabel, downloadButton = downloadButton, PermissionWindow = window };
        return new("Loader")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new Node("Panel") { loader },
            TitleScreen.Build(),
            window,
        };
    }
}
