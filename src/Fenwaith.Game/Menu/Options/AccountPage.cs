namespace Fenwaith.Game;

/// <summary>The account page: a list of settings, such as name and password, with a form for each.</summary>
public class AccountPage : ProfilePanel, ISidePanel, IRegistered
{
    public enum View { Overview, Nick, Password, Mail, OtherAccount, NewAccount }

    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly ServerLogin _login = BackEndManager.Session.Login;
    private readonly NickPrice _nickPrice =
        new(UserSettings.Instance, UserManager.Instance.Wallet, BackEndManager.Session.UnsentData);

    /// <summary>What to do once the player is signed in with a new password. Null to return to the overview.</summary>
    private Action? _afterSignIn;

    public required IReadOnlyDictionary<View, Node> Views { get; init; }
    public required AccountOverview Overview { get; init; }
    public required NickForm Nick { get; init; }
    public required PasswordForm Password { get; init; }
    public required MailForm Mail { get; init; }
    public required OtherAccountForm OtherAccount { get; init; }

    public bool CanAffordNick => _nickPrice.IsAffordable;
    internal bool IsShown => MenuManager.Instance?.SidePanels.OpenPanel is { PanelName: PanelState.AccountPanelName };

    private static AccountActions? Accounts => BackEndManager.Instance?.Accounts;

    private AccountDetails Details =>
        new(_profile.PlayerName, _login.Mail.ToLowerInvariant(), _login.HasOwnPassword, _profile.ServiceLink.Name);

    private static string CurrentNick => Preferences.GetText(ProfileKeys.AccountName);

    private bool IsOpen(View view) => Views[view].IsOn;

    protected override void ShowValues()
    {
        Overview.Show(Details);
        Nick.ShowPrice(_nickPrice.IsFree);
        OtherAccount.ShowHint(Details, GameServer.CanSendMail);
    }

    public void OnOpened()
    {
        ShowOverview();
        AudioController.Instance?.Play(Announcement.AccountManagement);
    }

    public bool TryGoBack()
    {
        if (IsOpen(View.Overview)) return false;
        ShowOverview();
        return true;
    }

    public void ShowOverview()
    {
        _afterSignIn = null;
        Refresh();
        Nick.Reset(CurrentNick);
        Password.Reset();
        Mail.Reset(Details.Mail);
        OtherAccount.ForgetPassword();
        SwitchView(View.Overview);
    }

    public void SwitchView(View view)
    {
        foreach (var (name, node) in Views) node.IsOn = name == view;
        var firstField = view switch
        {
            View.Nick when CanAffordNick => Nick.Field,
            View.Password => Password.Field,
            View.Mail => Mail.Field,
            View.OtherAccount => OtherAccount.NickField,
            _ => null,
        };
        firstField?.Entry.Focus();
    }

    // Changing the player's own account

    public void SubmitNick()
    {
        if (Nick.EnteredNick == CurrentNick) ShowOverview();
        else if (VulgarWordList.IsAllowedNick(Nick.EnteredNick)) Accounts?.ChangeNick(Nick.EnteredNick);
        else Nick.Field.ShowError(SystemMessages.IncorrectNick);
    }

    public void ShowNickTaken() => Nick.Field.ShowError(SystemMessages.NickExists);

    /// <summary>Shows what another name costs, because the free change was already used on another machine.</summary>
    public void ShowNickPrice()
    {
        Refresh();
        Nick.Field.ShowError(NickPrice.Text);
    }

    public void SubmitPassword()
    {
        if (Password.TryRead(out var password)) SetPassword(password, next: OfferMail);
    }

    /// <summary>Changes the password. The server then signs the player out, and this machine signs in again.</summary>
    /// <param name="next">What to do once the player is signed in again.</param>
    public void SetPassword(string password, Action next) =>
        Accounts?.ChangePassword(password, onAccepted: () => _afterSignIn = next);

    /// <summary>Called when the player has signed in, which also completes a change of the password.</summary>
    public void OnSignedIn()
    {
        var nextStep = _afterSignIn;
        ShowOverview(); // forgets the next step
        nextStep?.Invoke();
    }

    /// <summary>After a change of name or password, offers to send the player an email about how to sign in.</summary>
    public void OfferMail()
    {
        ShowOverview();
        if (!GameServer.CanSendMail || !IsShown) return;
        Mail.ReasonLabel.Text = UiText.SaveMailPrompt.Format(Overview.UserLabel.Text);
        SwitchView(View.Mail);
    }

    /// <summary>Saves the player's address. The server sends a message there, which shows if it's correct.</summary>
    public void SubmitMail()
    {
        if (Mail.TryRead(out var mail)) Accounts?.AddMail(mail);
    }

    // Using another account

    /// <summary>Lets the player sign in to another account, through an external service if there is one.</summary>
    public void UseOtherAccount() => Accounts?.PrepareSwitch(() =>
    {
        if (SupportedServices.First != SocialId.None) WindowManager.ShowPanelLogin();
        else SwitchView(View.OtherAccount);
    });

    public void SignIn()
    {
        if (!OtherAccount.HasValidNick) OtherAccount.NickField.ShowError(SystemMessages.IncorrectNick);
        else if (!OtherAccount.HasValidPassword) OtherAccount.ShowWrongPassword();
        else Accounts?.SignIn(OtherAccount.EnteredNick, OtherAccount.PasswordField.Entry.Text);
    }

    /// <summary>Asks for the other account's email address, to which the server then sends a code.</summary>
    public void RequestCode()
    {
        if (!OtherAccount.HasValidNick) OtherAccount.NickField.ShowError(SystemMessages.IncorrectNick);
        else MenuMessageWindow.Open()?.PasswordReset.AskForMail(OtherAccount.EnteredNick);
    }

    /// <summary>Asks whether to create an account with the entered name.</summary>
    public void OfferNewAccount()
    {
        if (!OtherAccount.TryAcceptNewNick())
        {
            ShowIncorrectNick();
            return;
        }
        OtherAccount.ShowNewAccount();
        SwitchView(View.NewAccount);
    }

    public void CreateAccount() => Accounts?.Create(OtherAccount.EnteredNick, OtherAccount.PasswordField.Entry.Text);

    public void ShowIncorrectNick()
    {
        var field = IsOpen(View.OtherAccount) ? OtherAccount.NickField : Nick.Field;
        field.ShowError(SystemMessages.IncorrectNick);
    }
}
