namespace Fenwaith.Game;

/// <summary>
/// The main menu's message window. To show a message, open the window with <see cref="WindowManager.ShowWindowSystemMessage"/> and call one
/// of these methods. Messages that ask for several things in turn have classes of their own.
/// </summary>
public sealed class WindowsSystemMessagesuUI : MessageWindow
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

    // ---- the game and the server ----

    public void SetVRInfo() => Show(SystemMessages.RatingInfo);
    public void SetChritsmas() => Show(SystemMessages.Christmas);
    public void SetNewYear() => Show(SystemMessages.NewYear);
    public void ShowQuitPanel() => Show(SystemMessages.Quit, QuitGame);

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

    public void SetLabelNotConnectingToServer() => Show(SystemMessages.ConnectionFailed);
    public void SetLabelCheckConnection() => Show(SystemMessages.ConnectionProblem);
    public void SetLabelUnknownServer() => Show(SystemMessages.UnknownServer);
    public void SetDifferentNetVersion() => Show(SystemMessages.DifferentNetVersion);

    public void SetLabelOutDateVersion() => Show(SystemMessages.GameOutdated, OnClickUpdateButton);

    /// <summary>Opens the download page and quits, because the new version can't replace a running one.</summary>
    private static void OnClickUpdateButton()
    {
        if (WebLinks.Open(Market.Instance.UpdateAppUrl)) QuitGame();
    }

    public void ShowNoSuchPage() => Show(SystemMessages.NoSuchPage);

    /// <param name="address">The address of the link. It is shown in the text field, so that the player can copy it.</param>
    public void ShowLinkNotOpened(string address)
    {
        Show(SystemMessages.LinkNotOpened);
        Field.Entry.Text = address;
        Field.Entry.Focus();
    }

    // ---- shop and vehicles ----

    public void ShowNotEnoughGold() => OfferShop(SystemMessages.NotEnoughGold, ShoppingEnum.Golds);
    public void ShowNotEnoughCoins() => OfferShop(SystemMessages.NotEnoughCoins, ShoppingEnum.Coins);
    public void SetLabelBuyPlatinum() => OfferShop(SystemMessages.BuyPremium, ShoppingEnum.PremiumAccount);
    public void SetLabelBuyAcetank() => OfferShop(SystemMessages.BuyElite, ShoppingEnum.AceTank);
    private void OfferShop(SystemMessage message, ShoppingEnum page) => Show(message, () => OnClickGoShopping(page));
    private static void OnClickGoShopping(ShoppingEnum page) => ShopPanelController.Instance?.Open(page);

    /// <param name="exchangeGold">Exchanges the gold for coins.</param>
    public void ShowExchangeAll(int coins, Action exchangeGold) =>
        Show(SystemMessages.ExchangeAll, exchangeGold, values: NumberFormatter.FormatGrouped(coins));

    public void ShowPurchaseFailed() => Show(SystemMessages.PurchaseFailed);
    public void ShowNothingToRestore() => Show(SystemMessages.NothingToRestore);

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

    /// <summary>Offers to choose a cannon for the selected vehicle. The list starts with the one that the vehicle comes with.</summary>
    public void ShowDroneWithoutWeapon() => Show(
        SystemMessages.NoWeapon,
        onYes: static () => UpgradeuUI.Instance?.ShowWeapon(
            Tanks.Get(UserSettings.Instance.SelectedTankId).DefaultPrimaryWeapon),
        onNo: BattleLauncher.StartSoloBattle);

    /// <param name="tankId">The vehicle that currently carries the weapon.</param>
    /// <param name="moveWeapon">Moves the weapon to the selected vehicle.</param>
    public void ShowRemoveWeaponFromOtherDrones(int tankId, Action moveWeapon) =>
        Show(SystemMessages.WeaponInUse, moveWeapon, values: Tanks.Get(tankId).Name);

    // ---- clans and moderation ----

    /// <param name="requiredBattles">Number of battles that are required to found a clan.</param>
    public void ShowClanCreateDenied(int requiredBattles) => Show(SystemMessages.ClanCreateDenied, values: requiredBattles);
    public void SetReallyLeaveFromClan(Action leaveClan) => Show(SystemMessages.LeaveClan, leaveClan);
    public void SetHandOverClan(string nick, Action handOverClan) =>
        Show(SystemMessages.HandOverClan, handOverClan, values: PlayerName.EscapeMarkup(nick));
    public void SetDismissClan(Action disbandClan) => Show(SystemMessages.DismissClan, disbandClan);
    public void SetLabelBanSuccesfull(string nick, bool isBanned) =>
        Show(isBanned ? SystemMessages.BanSuccesfull : SystemMessages.BanRefused, values: PlayerName.EscapeMarkup(nick));

    // ---- the player's account ----

    public void SetLabelFreeNick() => Nick.Ask();
    public void SetLabelIncorrectNick() => Nick.AskAgain(SystemMessages.IncorrectNick);
    public void SetLabelNickExist() => Nick.AskAgain(SystemMessages.NickExists);
    public void SetLabelConfirmNick(string nick) => Show(SystemMessages.ConfirmNick, values: PlayerName.EscapeMarkup(nick));
    public void SetLabelSendAccountInfo() => Mail.Ask();
    public void SetLabelIncorrectMail() => Mail.AskAgain();
    public void SetLabelDuplicateAccount() => Show(SystemMessages.DuplicateAccount);
    public void SetLabelCheckEmailAccountInfo() => Show(SystemMessages.EmailSaved);
    public void SetLabelErrorSendPassword() => Show(SystemMessages.PasswordNotSent);
    public void SetLabelTooManyTries() => Show(SystemMessages.TooManyTries);
    public void SetLabelIsBanned() => Show(SystemMessages.IsBanned, App.Quit, App.Quit);
    public void SetLabelPlaysElsewhere() =>
        Show(SystemMessages.PlayingElsewhere, static () => BackEndManager.Instance?.SignIn.ContinueHere());

    // ---- accounts at external services ----

    /// <summary>Asks before signing in, because players don't expect a game to open their browser.</summary>
    public void AutomaticLoginToSocialAccount(SocialId service) => Show(
        SystemMessages.SocialOffer,
        onYes: () => BackEndManager.Instance?.Services.AskForSignIn(service, BackEndManager.Instance.Services.AcceptOffer));

    public void ShowLabelConnectingToSocial() =>
        Show(SystemMessages.SocialConnecting, onNo: static () => BackEndManager.Instance?.Browser.Cancel());

    public void HideLabelConnectingToSocial()
    {
        if (IsLatest(SystemMessages.SocialConnecting)) HideThis();
    }

    public void SetLabelGplusInactive(string error) => Show(SystemMessages.SignInFailed, values: error);

    /// <param name="linkAccount">Links the external account to the current player.</param>
    public void SetLabelNotGoogleAccount(Action linkAccount) => Show(SystemMessages.NoSuchAccount, linkAccount);

    /// <param name="linkAccount">Lets the player sign in to another external account, which replaces the linked one.</param>
    public void ShowLabelSocialReplace(Action linkAccount) => Show(SystemMessages.SocialReplacement, linkAccount);

    /// <param name="switchAccount">Signs in as the player to whom the external account is linked.</param>
    public void ShowLabelSocialOwnerFound(string nick, Action switchAccount) =>
        Show(SystemMessages.SocialOwnerFound, switchAccount, values: PlayerName.EscapeMarkup(nick));

    public void ShowLabelConnectedToSocial() => Show(SystemMessages.SocialAccountConnected);
    public void ShowLabelNotConnectedToSocial() => Show(SystemMessages.SocialConnectionFailed);
    public void ShowLabelSocialAlreadyConnected() => Show(SystemMessages.SocialAccountTaken);

    // ---- motion controller ----

    public void SetLabelSetupBlaster() => Controller.Offer();
    public void ShowLabelBlasterPermisions() => Controller.AskForPermission();
    public void ShowLabelWaitingForBlaster() => Controller.Connect();
}
