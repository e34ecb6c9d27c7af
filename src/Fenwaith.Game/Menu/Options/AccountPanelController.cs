namespace Fenwaith.Game;

/// <summary>
/// The account page. It shows the signed-in player and a list of settings, such as name and password. Choosing one replaces the list with a
/// form.
/// </summary>
public sealed class AccountPanelController : ProfilePanel, IRegistered
{
    public enum View { Overview, Nick, Password, Mail, OtherAccount, NewAccount }

    /// <summary>What to do once the server has confirmed a new password and the player is signed in with it.</summary>
    private Action? _nextStep;

    public static AccountPanelController? Instance => Registry<AccountPanelController>.NewestComponent;

    /// <summary>The views of the page, indexed by <see cref="View"/>.</summary>
    public required IReadOnlyList<Node> Views { get; init; }
    public required AccountOverview Overview { get; init; }
    public required NickForm Nick { get; init; }
    public required PasswordForm Password { get; init; }
    public required MailForm Mail { get; init; }
    public required OtherAccountForm OtherAccount { get; init; }

    /// <summary>Whether a form is open instead of the list of settings, for example to change the password.</summary>
    public bool IsFormOpen => !IsOpen(View.Overview);

    private bool IsOpen(View view) => Views[(int)view].IsOn;

    protected override void Show()
    {
        Overview.Show();
        Nick.ShowPrice();
        OtherAccount.ShowHint();
    }

    /// <summary>Shows the list of settings with the current values. Also called whenever the page opens.</summary>
    public void SetLoginInfoMenu()
    {
        _nextStep = null;
        Refresh();
        Nick.Reset();
        Password.Reset();
        Mail.Reset();
        OtherAccount.ForgetPassword();
        SwitchView(View.Overview);
    }

    /// <summary>Opens a view of the page and puts the cursor into its first text field.</summary>
    public void SwitchView(View view)
    {
        for (var i = 0; i < Views.Count; i++) Views[i].IsOn = i == (int)view;
        var firstField = view switch
        {
            View.Nick when NickForm.CanAfford => Nick.Field,
            View.Password => Password.Field,
            View.Mail => Mail.Field,
            View.OtherAccount => OtherAccount.Nick,
            _ => null,
        };
        firstField?.Entry.Focus();
    }

    /// <summary>
    /// Called when the player has signed in, or when the server has accepted a change. Runs the next step, if there is one.
    /// </summary>
    public void CloseAccountPanel()
    {
        var nextStep = _nextStep;
        SetLoginInfoMenu();
        nextStep?.Invoke();
    }

    // ---- changes to the account ----

    public void OnClickNickOk()
    {
        if (Nick.HasNewNick) Nick.Submit();
        else SetLoginInfoMenu();
    }

    public void OnClickPasswordOk() => Password.Submit(onAccepted: () => _nextStep = SendEmail);

    /// <summary>After a change of name or password, offers to send the player an email about how to sign in.</summary>
    public void SendEmail()
    {
        SetLoginInfoMenu();
        if (!GameServer.CanSendMail || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) != true) return;
        Mail.ReasonLabel.Text = UiText.SaveMailPrompt.Format(Overview.UserLabel.Text);
        SwitchView(View.Mail);
    }

    public static void OnClickGetCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);
    public static void PlayCashRegen() => MenuSounds.PlayPurchase();

    public static void OnClickLoginInGoogle() => LinkAccount(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => LinkAccount(SocialId.Facebook);

    /// <summary>Links an external account. Only one can be linked at a time, so the player has to confirm replacing it.</summary>
    private static void LinkAccount(SocialId service)
    {
        if (LinkedAccount.Current == null) StartLinking();
        else WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(StartLinking);

        void StartLinking() => BackEndManager.Instance?.Services.SignInAndLink(service);
    }

    // ---- switching to another account ----

    /// <summary>
    /// Switches to another account. If the player has no way to sign in to the current one again, first suggests choosing a password for
    /// it.
    /// </summary>
    /// <param name="switchAccount">Opens the other account, or the page on which the player can sign in to it.</param>
    public static void SwitchAccount(Action switchAccount)
    {
        var canSignInAgain = ServerLogin.HasOwnPassword || LinkedAccount.Current != null;
        // Players without any progress have nothing to lose. They are probably on a new computer and only want to sign in.
        if (canSignInAgain || UserManager.Instance.HasNoProgress) switchAccount();
        else WindowManager.ShowWindowSystemMessage()?.Password.ChooseBeforeSwitch(switchAccount);
    }

    public void SetPasswordAndSwitch(string password, Action switchAccount) =>
        BackEndManager.Instance?.Accounts.ChangePassword(password, onAccepted: () => _nextStep = switchAccount);

    /// <summary>
    /// Lets the player sign in to a different account, by name or through an external service if the server supports one.
    /// </summary>
    public void OnClickUseOtherAccount() => SwitchAccount(() =>
    {
        if (LinkedAccount.FirstSupportedService != SocialId.None) WindowManager.ShowPanelLogin();
        else SwitchView(View.OtherAccount);
    });

    public void OnClickChangeUser() => OtherAccount.SignIn();

    /// <summary>Offers to create an account with the entered name, because there is none yet.</summary>
    public void SetLabelCreateAccount()
    {
        if (!OtherAccount.IsNickAllowed)
        {
            SetLabelIncorrectNick();
            return;
        }
        OtherAccount.ShowNewAccount();
        SwitchView(View.NewAccount);
    }

    // ---- errors from the server ----

    public void SetLabelWrongPassword() => OtherAccount.Password.ShowError(UiText.WrongPassword);
    public void SetLabelIsBanned() => OtherAccount.Nick.ShowError(SystemMessages.IsBanned.Title);
    public void SetLabelNickExist() => Nick.Field.ShowError(SystemMessages.NickExists);
    public void SetLabelIncorrectMail() => Mail.ShowIncorrectMail();

    public void SetLabelIncorrectNick()
    {
        var field = IsOpen(View.OtherAccount) ? OtherAccount.Nick : Nick.Field;
        field.ShowError(SystemMessages.IncorrectNick);
    }

    public void SetLabelNickCosts()
    {
        Refresh();
        Nick.Field.ShowError(NickForm.PriceText);
    }
}
