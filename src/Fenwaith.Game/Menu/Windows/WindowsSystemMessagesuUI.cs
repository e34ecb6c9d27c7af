namespace Fenwaith.Game;

/// <summary>
/// The main menu's message window. To show a message, open the window with <see cref="WindowManager.ShowWindowSystemMessage"/> and call one
/// of its methods. Messages that ask for several things in turn have classes of their own.
/// </summary>
public sealed partial class WindowsSystemMessagesuUI : MessageWindow
{
    private const double ConnectingTimeoutSeconds = 30;

    public WindowsSystemMessagesuUI()
    {
        Nick = new(this);
        Mail = new(this);
        Password = new(this);
        PasswordReset = new(this);
        Controller = new(this);
    }

    public NickDialog Nick { get; }
    public MailDialog Mail { get; }
    public PasswordDialog Password { get; }
    public PasswordReset PasswordReset { get; }
    public ControllerDialog Controller { get; }

    public void ShowQuitPanel() => Show(SystemMessages.Quit, QuitGame);

    /// <summary>Opens the download page and quits, because the new version can't replace a running one.</summary>
    public void SetLabelOutDateVersion() => Show(SystemMessages.GameOutdated, static () =>
    {
        if (WebLinks.Open(Market.Instance.UpdateAppUrl)) QuitGame();
    });

    private static void QuitGame()
    {
        UserSettings.Instance.daoManager.SavePreferencNow();
        if (MenuManager.Instance is { } menu) menu.QuitGame();
        else App.Quit();
    }

    public void SetLabelConnectingToServer()
    {
        Show(SystemMessages.Connecting);
        RunIfStillShown(ConnectingTimeoutSeconds, SystemMessages.Connecting, SetLabelNotConnectingToServer);
    }

    /// <param name="address">The address of the link. It is shown in the text field, so that the player can copy it.</param>
    public void ShowLinkNotOpened(string address)
    {
        Show(SystemMessages.LinkNotOpened);
        Field.Entry.Text = address;
        Field.Entry.Focus();
    }

    private void OfferShop(SystemMessage message, ShoppingEnum page) =>
        Show(message, () => ShopPanelController.Instance?.Open(page));

    /// <summary>Offers to choose a cannon for the selected vehicle. The list starts with the one that the vehicle comes with.</summary>
    public void ShowDroneWithoutWeapon() => Show(
        SystemMessages.NoWeapon,
        onYes: static () => UpgradeuUI.Instance?.ShowWeapon(
            Tanks.Get(UserSettings.Instance.SelectedTankId).DefaultPrimaryWeapon),
        onNo: BattleLauncher.StartSoloBattle);

    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    public void ShowPromotion(CommercialSettings game, Action onAnswered)
    {
        var message = SystemMessages.Promotion with
        {
            Title = Phrase.FromText(game.Name),
            NoLabel = CommercialSettings.GetRefusalText(),
        };
        Show(message, OpenPage, onAnswered);

        void OpenPage()
        {
            UserSettings.Instance.CommercialTapped = true;
            BackEndManager.Instance?.Developers.SendAnalytics("Click to " + game.Name);
            App.OpenLink(game.WebAddress);
            onAnswered();
        }
    }

    /// <summary>Asks before signing in, because players don't expect a game to open their browser.</summary>
    public void AutomaticLoginToSocialAccount(SocialId service) => Show(
        SystemMessages.SocialOffer,
        onYes: () => BackEndManager.Instance?.Services.AskForSignIn(service, BackEndManager.Instance.Services.AcceptOffer));

    public void HideLabelConnectingToSocial()
    {
        if (IsLatest(SystemMessages.SocialConnecting)) HideThis();
    }
}
