namespace Fenwaith.Content;

/// <summary>The first screen of builds whose content is stored in a separate file.</summary>
public static class LoaderScreen
{
    [Scene("SceneObbLoader")]
    internal static Node BuildScene() => Build(AppConstant.SceneMainMenu);

    /// <summary>A scene that opens the menu at once, without showing anything.</summary>
    [Scene("SceneMenuLoader")]
    internal static Node Plain() => new("Loader") { new MenuDynaLoader() };

    /// <param name="next">The scene to open next.</param>
    public static Node Build(string next)
    {
        ObbLoaderPanel loader = null!;
        var window = Dialogs.Message("PermissionWindow", controller: null, IconSet.Warning, Theme.Action, Words.CantStart,
            Dialogs.MessageText(Words.FilesAreMissing),
            Kit.Lines(out var says, Theme.Body, Theme.Soft),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(Words.Quit, () => loader.QuitApp()),
                Buttons.MainAnswer(Words.Download, () => loader.OnClickDownload()).As(out var download)));
        loader = new() { nextScene = next, labelInfo = says, downloadButton = download, PermissionWindow = window };
        return new("Loader")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new Node("Panel") { loader },
            TitleScreen.Build(),
            window,
        };
    }
}
