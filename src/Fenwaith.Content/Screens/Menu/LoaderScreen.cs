namespace Fenwaith.Content;

/// <summary>The first screen of builds whose content is stored in a separate file.</summary>
public static class LoaderScreen
{
    [Scene("SceneObbLoader")]
    internal static Node BuildScene() => Build(AppConstant.SceneMainMenu);

    /// <summary>A scene that opens the menu at once, without showing anything.</summary>
    [Scene("SceneMenuLoader")]
    internal static Node BuildMenuLoader() => new("Loader") { new MenuDynaLoader() };

    public static Node Build(string nextScene)
    {
        var infoLabel = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping();
        var quitButton = Buttons.BuildAnswerButton(UiText.Quit);
        var downloadButton = Buttons.BuildPrimaryAnswerButton(UiText.Download);
        var window = Dialogs.BuildMessage("PermissionWindow", controller: null, IconSet.Warning, Theme.PrimaryColor, UiText.GameCantStart,
            Dialogs.BuildMessageText(UiText.FilesAreMissing),
            Layout.Text(infoLabel),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(quitButton, downloadButton));
        var loader = new ObbLoaderPanel
        {
            NextScene = nextScene,
            InfoLabel = infoLabel,
            DownloadButton = downloadButton,
            PermissionWindow = window,
        };
        quitButton.WhenClicked(loader.QuitApp);
        downloadButton.WhenClicked(loader.OnClickDownload);
        return new("Loader")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new Node("Panel") { loader },
            TitleScreen.Build(),
            window,
        };
    }
}
