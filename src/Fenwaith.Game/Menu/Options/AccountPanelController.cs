namespace Fenwaith.Game;

/// <summary>The account page: a list of settings, such as name and password, with a form for each.</summary>
public sealed partial class AccountPanelController : ProfilePanel, ISidePanel, IRegistered
{
    public enum View { Overview, Nick, Password, Mail, OtherAccount, NewAccount }

    private Action? _nextStep; // what to do once the player is signed in with a new password. Null to return to the list of settings

    public static AccountPanelController? Instance => Registry<AccountPanelController>.NewestComponent;

    public required IReadOnlyDictionary<View, Node> Views { get; init; }
    public required AccountOverview Overview { get; init; }
    public required NickForm Nick { get; init; }
    public required PasswordForm Password { get; init; }
    public required MailForm Mail { get; init; }
    public required OtherAccountForm OtherAccount { get; init; }

    internal bool IsShown => MenuManager.Instance?.SidePanels.OpenPanel is { PanelName: PanelState.AccountPanelName };

    private bool IsOpen(View view) => Views[view].IsOn;

    protected override void ShowValues()
    {
        Overview.Show();
        Nick.ShowPrice();
        OtherAccount.ShowHint();
    }

    public void OnOpened()
    {
        ShowOverview();
        AudioController.Instance?.Play(Announcement.AccountManagement);
    }

    /// <summary>Returns from a form to the list of settings.</summary>
    public bool TryGoBack()
    {
        if (IsOpen(View.Overview)) return false;
        ShowOverview();
        return true;
    }

    public void ShowOverview()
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
        foreach (var (name, node) in Views) node.IsOn = name == view;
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

    /// <summary>Called when the player has signed in, or when the server has accepted a change.</summary>
    public void OnSignedIn()
    {
        var nextStep = _nextStep;
        ShowOverview(); // forgets the next step
        nextStep?.Invoke();
    }

    public void SubmitNick()
    {
        if (Nick.HasNewNick) Nick.Submit();
        else ShowOverview();
    }

    public void SubmitPassword() => Password.Submit(onAccepted: () => _nextStep = OfferMail);

    /// <summary>After a change of name or password, offers to send the player an email about how to sign in.</summary>
    public void OfferMail()
    {
        ShowOverview();
        if (!GameServer.CanSendMail || !IsShown) return;
        Mail.ReasonLabel.Text = UiText.SaveMailPrompt.Format(Overview.UserLabel.Text);
        SwitchView(View.Mail);
    }

    /// <summary>Sets a password, so that the player can return to this account, and then switches to another one.</summary>
    /// <param name="switchAccount">Opens the other account, or the page on which the player can sign in to it.</param>
    public void SetPasswordAndSwitch(string password, Action switchAccount) =>
        BackEndManager.Instance?.Accounts.ChangePassword(password, onAccepted: () => _nextStep = switchAccount);

    /// <summary>Lets the player sign in to another account, by name or through an external service if there is one.</summary>
    public void OnClickUseOtherAccount() => BackEndManager.Instance?.Accounts.Leave(() =>
    {
        if (SupportedServices.First != SocialId.None) WindowManager.ShowPanelLogin();
        else SwitchView(View.OtherAccount);
    });

    /// <summary>Offers to create an account with the entered name, because there is none yet.</summary>
    public void OfferNewAccount()
    {
        if (!OtherAccount.IsNickAllowed)
        {
            ShowIncorrectNick();
            return;
        }
        OtherAccount.ShowNewAccount();
        SwitchView(View.NewAccount);
    }

    /// <summary>Shows that the server has refused the entered name.</summary>
    public void ShowIncorrectNick()
    {
        var field = IsOpen(View.OtherAccount) ? OtherAccount.Nick : Nick.Field;
        field.ShowError(SystemMessages.IncorrectNick);
    }

    /// <summary>Shows that the player can't afford another name.</summary>
    public void ShowNickPrice()
    {
        Refresh();
        Nick.Field.ShowError(NickForm.PriceText);
    }
}
