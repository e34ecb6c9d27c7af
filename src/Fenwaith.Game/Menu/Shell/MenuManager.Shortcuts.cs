namespace Fenwaith.Game;

// Short names for other parts of the menu.
public sealed partial class MenuManager
{
    public static MenuManager? Instance => Registry<MenuManager>.NewestComponent;

    /// <summary>The side panel that is currently open, or null if there is none.</summary>
    public PanelState? CurrentPanel => SidePanels.OpenPanel;

    public bool CanPlayWelcome { get => Welcome.IsPending; set => Welcome.IsPending = value; }
    public bool FirstStart { get => Welcome.IsVoiceJustChosen; set => Welcome.IsVoiceJustChosen = value; }
    public bool IsPanelShowNow(string panelName) => CurrentPanel?.PanelName == panelName;
    public void PlayAnimation(string panelName) => SidePanels.Toggle(panelName);
    public void QuitGame() => GameExit.QuitFromMenu(this);
    public void RefreshScreen() => HangarFrame.Refresh();

    public void HideSelectedEraPanel()
    {
        EraSelectorController.Instance?.HidePanel();
        ShowMenu();
    }

    public static bool ShowFenwaithFBLink() => WebLinks.Open(AppConstant.FacebookUrl);
    public static void ShowFenwaithForum() => WebLinks.Open(AppConstant.ForumUrl);
    public static void ShowFenwaithPrivacyPolicy() => WebLinks.Open(AppConstant.PrivacyPolicyUrl);
    public static void SendEmail() => WebLinks.WriteToDevelopers();

    public void PlayGoldIndicator() => GoldIndicatorController.SetHighlighted(isHighlighted: true);
    public void StopGoldIndicator() => GoldIndicatorController.SetHighlighted(isHighlighted: false);
    public void PlayAudioNegative() => MenuSounds.PlayError();
    public void PlayAudioCashRegen() => MenuSounds.PlayPurchase();
}
