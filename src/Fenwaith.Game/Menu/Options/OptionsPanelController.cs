namespace Fenwaith.Game;

/// <summary>The options page of the main menu. Also sends each change to the server.</summary>
public sealed class OptionsPanelController : OptionsList, ISidePanel, IRegistered
{
    public static OptionsPanelController? Instance => Registry<OptionsPanelController>.NewestComponent;

    public void Setup() => Refresh();
    public void OnOpened() => AudioController.Instance?.Play(Announcement.Options);

    /// <summary>Also starts or stops the music, because the settings may have changed with a profile that has just been loaded.</summary>
    protected override void ShowValues()
    {
        base.ShowValues();
        StartManager.Instance?.Music.Refresh();
    }

    protected override void ApplyChanges() => BackEndManager.Instance?.Settings.UploadOptions();

    public void OnChangeTranslation(int languageIndex)
    {
        SetTextLanguage(languageIndex);
        StartManager.Instance?.ReloadIfLanguageChanged();
    }

    public static void OnClickBack() => MenuManager.Instance?.SidePanels.Toggle(PanelState.OptionsPanelName);
}
