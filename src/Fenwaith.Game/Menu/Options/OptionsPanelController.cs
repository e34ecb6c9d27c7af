namespace Fenwaith.Game;

/// <summary>The options in the menu, where the server hears of each change.</summary>
public sealed class OptionsPanelController : OptionsList, IKnown
{
    public static OptionsPanelController? Instance => Known<OptionsPanelController>.One;

    public void Setup() => Refresh();

    /// <summary>A profile that comes in may want music, or none.</summary>
    protected override void Show()
    {
        base.Show();
        StartManager.Instance?.Music.Refresh();
    }

    protected override void ApplyChanges() => BackEndManager.Instance?.UploadSetup();

    /// <summary>All words are written when a scene is made, so the menu is made anew, with this panel open.</summary>
    public void OnChangeTranslation(int language)
    {
        SetTranslation(language);
        StartManager.OpensOptions = true;
        Scenes.Load(Scenes.Name);
    }

    public static void OnClickBack() => MenuManager.Instance?.PlayAnimation(PanelState.OptionsPanelName);
}
