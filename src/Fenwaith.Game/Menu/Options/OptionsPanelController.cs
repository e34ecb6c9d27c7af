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

    public void OnChangeTranslation(int language)
    {
        SetTranslation(language);
        StartManager.Instance?.TakeLanguage();
    }

    public static void OnClickBack() => MenuManager.Instance?.PlayAnimation(PanelState.OptionsPanelName);
}
