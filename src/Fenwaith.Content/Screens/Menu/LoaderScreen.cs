namespace Fenwaith.Content;

/// <summary>What a build shows first whose content comes in a file of its own.</summary>
public static class LoaderScreen
{
    [Scene("SceneObbLoader")]
    internal static Node Scene() => Build(AppConstant.SceneMainMenu);

    /// <summary>Opens the menu without a word.</summary>
    [Scene("SceneMenuLoader")]
    internal static Node Plain() => new("Loader") { new MenuDynaLoader() };

    /// <param name="next">What it opens.</param>
    public static Node Build(string next)
    {
        ObbLoaderPanel loader = null!;
        var (says, download) = (Frames.Text("", Theme.Body, Theme.Soft).Wrapped(), Buttons.Main(Words.Download, () => loader.OnClickDownload(), height: Buttons.AnswerHeight));
        var window = Dialogs.Message("PermissionWindow", controller: null, Signs.Warning, Theme.Action, Words.CantBegin,
            Dialogs.Says(Words.FilesAreMissing), Kit.Text(says), Kit.Space(4),
            Dialogs.Answers(Buttons.Quiet(Words.Quit, () => loader.QuitApp(), height: Buttons.AnswerHeight), download));
        loader = new() { nextScene = next, labelInfo = says, downloadButton = download, PermissionWindow = window };
        return new("Loader") { new Node("BackEndManager") { new BackEndManager() }, new Node("Panel") { loader }, TitleScreen.Build(), window };
    }
}
