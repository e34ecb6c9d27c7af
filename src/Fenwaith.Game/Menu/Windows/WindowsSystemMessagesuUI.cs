namespace Fenwaith.Game;

/// <summary>
/// The main menu's message window. To show a message, open the window with <see cref="WindowManager.ShowWindowSystemMessage"/> and call one
/// of the methods below.
/// </summary>
public sealed partial class WindowsSystemMessagesuUI : Component, IHangarOverlay
{
    private const double ShortMessageSeconds = 3, ConnectingTimeoutSeconds = 30;

    public required Label TitleLabel { get; init; }
    public required Label TextLabel { get; init; }
    public required Button YesButton { get; init; }
    public required Label YesLabel { get; init; }
    public required Button NoButton { get; init; }
    public required Label NoLabel { get; init; }
    public required Node WaitingDots { get; init; }

    /// <summary>Button that closes the window without an answer. Shown if both of the other buttons perform an action.</summary>
    public required Node CloseButton { get; init; }
    public required MessageField First { get; init; }
    public required MessageField Second { get; init; }

    /// <summary>Sets the icon and colour of the window.</summary>
    public required Action<MessageTone> ApplyTone { get; init; }

    private SystemMessage? _shownMessage;
    private Action? _onYes, _onNo;

    private IEntryField Field => First.Field;

    public bool ShowNow => Node.IsLive && Fade.IsShown(Node);
    public int SortOrder => 100; // above all pages

    /// <summary>
    /// Called when the player presses Escape. This counts as a click on the No button, but if that button performs an action, the window
    /// only closes. Also called when an answer opens a page.
    /// </summary>
    public void HidePanel()
    {
        if (_shownMessage is null or { RunsActionOnNo: true }) HideThis();
        else OnClickNo();
    }

    public void HideThis() => Fade.Hide(Node);

    public void OnClickYes() => RunAnswerAction(_onYes);
    public void OnClickNo() => RunAnswerAction(_onNo);

    // Runs the action of the clicked button, then closes the window unless the action has shown another message in it.
    private void RunAnswerAction(Action? answerAction)
    {
        var previousMessage = _shownMessage;
        _shownMessage = null;
        answerAction?.Invoke();
        if (_shownMessage == null) HideThis();
        _shownMessage ??= previousMessage;
    }

    private void Show(SystemMessage message, Action? onYes = null, Action? onNo = null, params ReadOnlySpan<object?> values)
    {
        _shownMessage = message;
        _onYes = onYes;
        _onNo = onNo;
        TitleLabel.Text = message.Title;
        TextLabel.Text = values.IsEmpty ? message.Text : message.Text.Format(values);
        YesLabel.Text = message.YesLabel ?? "";
        YesButton.Node.IsOn = message.YesLabel != null;
        NoLabel.Text = message.NoLabel ?? "";
        NoButton.Node.IsOn = message.NoLabel != null;
        WaitingDots.IsOn = message.Tone == MessageTone.Waiting;
        ApplyTone(message.Tone);
        CloseButton.IsOn = message.RunsActionOnNo;
        First.Show(message.Entry);
        Second.Show(message.Second);
        if (message.Entry != null) Field.Entry.Focus();
        if (message.ClosesAutomatically) RunIfStillShown(ShortMessageSeconds, message, HideThis);
    }

    /// <summary>Runs an action after a delay, if the window still shows the same message then.</summary>
    private void RunIfStillShown(double seconds, SystemMessage message, Action action) => RunAfter(seconds, () =>
    {
        if (ShowNow && _shownMessage == message) action();
    });

    // ---- messages ----

    public void SetVRInfo() => Show(SystemMessages.RatingInfo);
    public void SetChritsmas() => Show(SystemMessages.Christmas);
    public void SetNewYear() => Show(SystemMessages.NewYear);
    public void ShowQuitPanel() => Show(SystemMessages.Quit, QuitGame);

    public void SetLabelFreeNick() => Show(SystemMessages.FreeNick, OnClickFreeNickButton);

    public void SetLabelSendAccountInfo()
    {
        Show(SystemMessages.SendAccountInfo, OnClickSendAccountInfoButton);
        Field.Entry.Text = ServerLogin.Mail;
    }

    /// <param name="nick">Name of the account whose password was forgotten.</param>
    public void SetLabelForgotPassword(string nick) => Show(SystemMessages.ForgotPassword, () => OnClickForgotPasswordButton(nick));

    /// <param name="mail">The email address to which the code was sent.</param>
    public void SetLabelCodeSent(string nick, string mail) => Show(SystemMessages.CodeSent, () => OnClickResetPassword(nick, mail));
    public void SetLabelTooManyEmails(string nick, string mail) => Show(SystemMessages.TooManyEmails, () => SetLabelCodeSent(nick, mail));
    public void SetLabelTooManyTries() => Show(SystemMessages.TooManyTries);

    public void SetLabelWrongCode(string nick, string mail, string password)
    {
        SetLabelCodeSent(nick, mail);
        Second.Field.Entry.Text = password;
        Field.ShowError(SystemMessages.WrongCode);
    }

    public void SetLabelNameTaken(string nick) => Show(
        SystemMessages.NameTaken,
        onYes: () => BackEndManager.Instance?.ClaimName(nick, Field.Entry.Text),
        onNo: BackEndManager.ClearLostName,
        values: [PlayerName.EscapeMarkup(nick), PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName)]);

    public void SetLabelWrongNamePassword(string nick)
    {
        SetLabelNameTaken(nick);
        Field.ShowError(UiText.WrongPassword);
    }

    /// <param name="switchAccount">Switches to another account. Without a password, the player can't return to the current one.</param>
    public void SetLabelNoPasswordYet(Action switchAccount) => Show(
        SystemMessages.NoPasswordYet,
        onYes: () => OnClickChoosePassword(switchAccount),
        onNo: switchAccount,
        values: PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName));

    public void SetLabelConfirmNick(string nick) => Show(SystemMessages.ConfirmNick, values: PlayerName.EscapeMarkup(nick));
    public void SetLabelDuplicateAccount() => Show(SystemMessages.DuplicateAccount);
    public void SetLabelCheckEmailAccountInfo() => Show(SystemMessages.EmailSaved);
    public void SetLabelErrorSendPassword() => Show(SystemMessages.PasswordNotSent);
    public void SetLabelPlaysElsewhere() => Show(SystemMessages.PlayingElsewhere, static () => BackEndManager.Instance?.ContinueOnThisMachine());

    public void SetLabelNewPassword() => Show(
        SystemMessages.PasswordChanged,
        onYes: () => BackEndManager.Instance?.SignInAgain(Field.Entry.Text),
        onNo: () => SetLabelForgotPassword(UserSettings.Instance.PlayerName));

    public void SetLabelNewPasswordIsWrong()
    {
        SetLabelNewPassword();
        Field.ShowError(UiText.WrongPassword);
    }

    public void SetLabelUnknownServer() => Show(SystemMessages.UnknownServer);
    public void SetLabelIsBanned() => Show(SystemMessages.IsBanned, App.Quit, App.Quit);

    // These messages ask the player to correct their input. The field keeps the entered text, and shows what is wrong with it.
    public void SetLabelIncorrectNick() => AskNickAgain(SystemMessages.IncorrectNick);
    public void SetLabelNickExist() => AskNickAgain(SystemMessages.NickExists);
    public void SetLabelNickCosts() => AskNickAgain(NickForm.PriceText);
    public void SetLabelIncorrectMail() => AskAgain(SystemMessages.SendAccountInfo, SetLabelSendAccountInfo, SystemMessages.IncorrectEmail);
    private void AskNickAgain(Phrase reason) => AskAgain(SystemMessages.FreeNick, SetLabelFreeNick, reason);

    private void AskAgain(SystemMessage message, Action showMessage, Phrase reason)
    {
        // Keep only text that was entered for this message. The field of another message may contain a password.
        var enteredText = _shownMessage == null || _shownMessage == message ? Field.Entry.Text : "";
        showMessage();
        Field.Entry.Text = enteredText;
        Field.ShowError(reason);
    }

    public void SetLabelConnectingToServer()
    {
        Show(SystemMessages.Connecting);
        RunIfStillShown(ConnectingTimeoutSeconds, SystemMessages.Connecting, SetLabelNotConnectingToServer);
    }

    public void SetLabelNotConnectingToServer() => Show(SystemMessages.ConnectionFailed);
    public void SetLabelCheckConnection() => Show(SystemMessages.ConnectionProblem);
    public void SetLabelOutDateVersion() => Show(SystemMessages.GameOutdated, OnClickUpdateButton);
    public void SetDifferentNetVersion() => Show(SystemMessages.DifferentNetVersion);

    public void ShowNoSuchPage() => Show(SystemMessages.NoSuchPage);

    /// <param name="address">The address of the link. It is shown in the text field, so that the player can copy it.</param>
    public void ShowLinkNotOpened(string address)
    {
        Show(SystemMessages.LinkNotOpened);
        Field.Entry.Text = address;
        Field.Entry.Focus();
    }

    public void SetLabelGplusInactive(string error) => Show(SystemMessages.SignInFailed, values: error);

    /// <param name="linkAccount">Links the external account to the current player.</param>
    public void SetLabelNotGoogleAccount(Action linkAccount) => Show(SystemMessages.NoSuchAccount, linkAccount);

    /// <summary>Asks before signing in, because players don't expect a game to open their browser.</summary>
    public void AutomaticLoginToSocialAccount(SocialId service) => Show(
        SystemMessages.SocialOffer,
        onYes: () => BackEndManager.Instance?.LoginToSocial(service, BackEndManager.Instance.LinkToSocialAutomatic));

    public void ShowLabelConnectingToSocial() =>
        Show(SystemMessages.SocialConnecting, onNo: static () => BackEndManager.Instance?.CancelSignIn());

    public void HideLabelConnectingToSocial()
    {
        if (_shownMessage == SystemMessages.SocialConnecting) HideThis();
    }

    /// <param name="linkAccount">Lets the player sign in to another external account, which replaces the linked one.</param>
    public void ShowLabelSocialReplace(Action linkAccount) => Show(SystemMessages.SocialReplacement, linkAccount);

    /// <param name="switchAccount">Signs in as the player to whom the external account is linked.</param>
    public void ShowLabelSocialOwnerFound(string nick, Action switchAccount) =>
        Show(SystemMessages.SocialOwnerFound, switchAccount, values: PlayerName.EscapeMarkup(nick));

    public void ShowLabelConnectedToSocial() => Show(SystemMessages.SocialAccountConnected);
    public void ShowLabelNotConnectedToSocial() => Show(SystemMessages.SocialConnectionFailed);
    public void ShowLabelSocialAlreadyConnected() => Show(SystemMessages.SocialAccountTaken);

    public void ShowNotEnoughGold() => Show(SystemMessages.NotEnoughGold, static () => OnClickGoShopping(ShoppingEnum.Golds));
    public void ShowNotEnoughCoins() => Show(SystemMessages.NotEnoughCoins, static () => OnClickGoShopping(ShoppingEnum.Coins));

    /// <param name="exchangeGold">Exchanges the gold for coins.</param>
    public void ShowExchangeAll(int coins, Action exchangeGold) =>
        Show(SystemMessages.ExchangeAll, exchangeGold, values: NumberFormatter.FormatGrouped(coins));

    public void ShowPurchaseFailed() => Show(SystemMessages.PurchaseFailed);
    public void ShowNothingToRestore() => Show(SystemMessages.NothingToRestore);
    public void SetLabelBuyPlatinum() => Show(SystemMessages.BuyPremium, static () => OnClickGoShopping(ShoppingEnum.PremiumAccount));
    public void SetLabelBuyAcetank() => Show(SystemMessages.BuyElite, static () => OnClickGoShopping(ShoppingEnum.AceTank));
    public void ShowDroneWithoutWeapon() => Show(SystemMessages.NoWeapon, OnClickChooseCannon, BattleLauncher.StartSoloBattle);

    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    public void ShowPromotion(CommercialSettings game, Action onAnswered)
    {
        var message = SystemMessages.Promotion with
        {
            Title = Phrase.FromText(game.Name),
            NoLabel = CommercialSettings.GetRefusalText(),
        };
        Show(message, () => OnClickPromotion(game, onAnswered), onAnswered);
    }

    /// <param name="tankId">The vehicle that currently carries the weapon.</param>
    /// <param name="moveWeapon">Moves the weapon to the selected vehicle.</param>
    public void ShowRemoveWeaponFromOtherDrones(int tankId, Action moveWeapon) =>
        Show(SystemMessages.WeaponInUse, moveWeapon, values: TankManager.Instance.GetTank(tankId).Name);

    /// <param name="requiredBattles">Number of battles that are required to found a clan.</param>
    public void ShowClanCreateDenied(int requiredBattles) => Show(SystemMessages.ClanCreateDenied, values: requiredBattles);

    /// <param name="leaveClan">Leaves the clan.</param>
    public void SetReallyLeaveFromClan(Action leaveClan) => Show(SystemMessages.LeaveClan, leaveClan);
    public void SetHandOverClan(string nick, Action handOverClan) =>
        Show(SystemMessages.HandOverClan, handOverClan, values: PlayerName.EscapeMarkup(nick));
    public void SetDismissClan(Action disbandClan) => Show(SystemMessages.DismissClan, disbandClan);

    public void SetLabelBanSuccesfull(string nick, bool isBanned) =>
        Show(isBanned ? SystemMessages.BanSuccesfull : SystemMessages.BanRefused, values: PlayerName.EscapeMarkup(nick));

    public void SetLabelSetupBlaster() => Show(SystemMessages.SetUpController, OnClickSetupBlaster);
    public void ShowLabelBlasterPermisions() => Show(SystemMessages.ControllerPermission, OnClickPermissionBlaster);

    public void ShowLabelWaitingForBlaster()
    {
        Show(SystemMessages.ControllerWaiting);
        Begin(WaitForController());
    }
}
