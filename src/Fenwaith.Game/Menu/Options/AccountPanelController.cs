using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The account page. It shows the signed-in player and a list of settings, such as name and password. Choosing one replaces the list with a
/// form.
/// </summary>
public sealed partial class AccountPanelController : ProfilePanel, IRegistered
{
    public enum View { Overview, Nick, Password, Mail, OtherAccount, NewAccount }

    /// <summary>Shown in place of the player's password.</summary>
    private const string MaskedPassword = "\u2022\u2022\u2022\u2022\u2022\u2022\u2022\u2022";

    public static AccountPanelController? Instance => Registry<AccountPanelController>.NewestComponent;

    /// <summary>The player's rank badge at the top of the page.</summary>
    public required InsigniaView RankView { get; init; }
    /// <summary>The player's name at the top of the page.</summary>
    public required Label UserLabel { get; init; }
    /// <summary>The player's name in the list of settings.</summary>
    public required Label NickLabel { get; init; }
    public required Label PasswordLabel { get; init; }
    public required Label MailLabel { get; init; }
    public required Label MailReasonLabel { get; init; }
    public required Label NickPriceLabel { get; init; }
    public required Label OtherAccountLabel { get; init; }
    public required Label NewAccountLabel { get; init; }

    public required IEntryField Nick { get; init; }
    public required IEntryField Password { get; init; }
    public required IEntryField Mail { get; init; }
    public required IEntryField OtherNick { get; init; }
    public required IEntryField OtherPassword { get; init; }

    /// <summary>The views of the page, indexed by <see cref="View"/>.</summary>
    public required IReadOnlyList<Node> Views { get; init; }

    /// <summary>Whether a form is open instead of the list of settings, for example to change the password.</summary>
    public bool IsFormOpen => !Views[(int)View.Overview].IsOn;

    private Action? _nextStep;

    private static string StoredNick => Preferences.GetText(ProfileKeys.AccountName);
    private static string StoredMail => ServerLogin.Mail.ToLowerInvariant();

    /// <summary>Whether the player can sign in to this account again after leaving it.</summary>
    private static bool CanSignInAgain => ServerLogin.HasOwnPassword || LinkedAccount.Current != null;

    /// <summary>
    /// Text in place of the password: dots if the player has chosen one, otherwise a note that there is none or that none is needed.
    /// </summary>
    private static string ShownPassword
    {
        get
        {
            if (ServerLogin.HasOwnPassword) return MaskedPassword;
            return LinkedAccount.Current == null ? UiText.NoneYet : UiText.NotNeeded;
        }
    }

    private static Phrase AccountHint
    {
        get
        {
            if (ServerLogin.HasOwnPassword) return UiText.OtherAccountHint;
            if (LinkedAccount.Current != null) return UiText.ReturnByLinkedAccount;
            return StoredMail != "" && GameServer.CanSendMail ? UiText.ReturnByEmailCode : UiText.AccountLossWarning;
        }
    }

    private static bool IsNickChangeFree => !UserSettings.Instance.IsFreeNickChange;

    /// <summary>Whether the player can afford a new name. While a name change is pending, its price has already been reserved.</summary>
    public static bool CanAffordNickChange =>
        IsNickChangeFree || UserManager.Instance.Coins >= Endpoints.NickChangePrice || BackEndManager.HasPendingOrder(Endpoints.ChangeNick);
    internal static Phrase NickPriceText => UiText.NickChangePrice.Format(NumberFormatter.FormatGrouped(Endpoints.NickChangePrice));

    protected override void Show()
    {
        var mail = StoredMail;
        UserLabel.Text = NickLabel.Text = PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName);
        PasswordLabel.Text = ShownPassword;
        MailLabel.Text = mail == "" ? UiText.NoneYet : mail;
        RankView.Show(new());
        ShowSocialAccount();
        OtherAccountLabel.Text = AccountHint.Format(UserLabel.Text);
        NickPriceLabel.Text = IsNickChangeFree ? UiText.FirstNickChangeIsFree : NickPriceText;
    }

    /// <summary>Shows the list of settings with the current values. Also called whenever the page opens.</summary>
    public void SetLoginInfoMenu()
    {
        _nextStep = null;
        Refresh();
        MailReasonLabel.Text = UiText.MailPurpose;
        Nick.Entry.Text = StoredNick;
        Password.Entry.Text = "";
        Mail.Entry.Text = StoredMail;
        OtherPassword.Entry.Text = "";
        SwitchView(View.Overview);
    }

    /// <summary>Opens a view of the page and puts the cursor into its first text field.</summary>
    public void SwitchView(View view)
    {
        for (var i = 0; i < Views.Count; i++) Views[i].IsOn = i == (int)view;
        var firstField = view switch
        {
            View.Nick when CanAffordNickChange => Nick,
            View.Password => Password,
            View.Mail => Mail,
            View.OtherAccount => OtherNick,
            _ => null,
        };
        firstField?.Entry.Focus();
    }

    /// <summary>After a change of name or password, offers to send the player an email about how to sign in.</summary>
    public void SendEmail()
    {
        SetLoginInfoMenu();
        if (!GameServer.CanSendMail || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) != true) return;
        MailReasonLabel.Text = UiText.SaveMailPrompt.Format(UserLabel.Text);
        SwitchView(View.Mail);
    }

    // ---- changes to the account ----

    public void OnClickNickOk()
    {
        var nick = Nick.Entry.Text.Trim();
        if (nick == StoredNick) SetLoginInfoMenu();
        else if (!VulgarWordList.IsAllowedNick(nick)) SetLabelIncorrectNick();
        else ChangeNick(nick);
    }

    public static void OnClickGetCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);

    internal static void ChangeNick(string nick)
    {
        if (IsNickChangeFree) BackEndManager.Instance?.ChangeNickFirst(nick);
        else BackEndManager.Instance?.ChangeNick(nick);
    }

    public void OnClickPasswordOk()
    {
        var password = Password.Entry.Text;
        if (RegexUtils.IsValidPassword(password))
            BackEndManager.Instance?.ChangePassword(password, onAccepted: () => _nextStep = SendEmail);
        else Password.ShowError(UiText.InvalidPassword);
    }

    /// <summary>
    /// Stores the player's email address on the server. The server then sends a message to it, so the player sees whether the address is
    /// correct.
    /// </summary>
    public void OnClickMailOk()
    {
        if (!RegexUtils.IsValidEmail(Mail.Entry.Text.Trim()))
        {
            SetLabelIncorrectMail();
            return;
        }
        BackEndManager.Instance?.SendUserInfo(Mail.Entry.Text.Trim());
    }

    // ---- switching to another account ----

    /// <summary>
    /// Switches to another account. If the player has no way to sign in to the current one again, first suggests choosing a password for
    /// it.
    /// </summary>
    /// <param name="switchAccount">Opens the other account, or the page on which the player can sign in to it.</param>
    public static void SwitchAccount(Action switchAccount)
    {
        // Players without any progress have nothing to lose. They are probably on a new computer and only want to sign in.
        if (CanSignInAgain || UserManager.Instance.HasNoProgress) switchAccount();
        else WindowManager.ShowWindowSystemMessage()?.SetLabelNoPasswordYet(switchAccount);
    }

    public void SetPasswordAndSwitch(string password, Action switchAccount) =>
        BackEndManager.Instance?.ChangePassword(password, onAccepted: () => _nextStep = switchAccount);

    public void OnClickChangeUser()
    {
        var nick = OtherNick.Entry.Text.Trim();
        if (!RegexUtils.IsValidNick(nick)) OtherNick.ShowError(SystemMessages.IncorrectNick);
        else if (!RegexUtils.IsValidPassword(OtherPassword.Entry.Text)) OtherPassword.ShowError(UiText.WrongPassword);
        else BackEndManager.Instance?.ChangeUser(nick, OtherPassword.Entry.Text);
    }

    public void OnClickForgotPassword()
    {
        var nick = OtherNick.Entry.Text.Trim();
        if (RegexUtils.IsValidNick(nick)) WindowManager.ShowWindowSystemMessage()?.SetLabelForgotPassword(nick);
        else OtherNick.ShowError(SystemMessages.IncorrectNick);
    }

    /// <summary>Offers to create an account with the entered name, because there is none yet.</summary>
    public void SetLabelCreateAccount()
    {
        if (!VulgarWordList.IsAllowedNick(OtherNick.Entry.Text.Trim()))
        {
            SetLabelIncorrectNick();
            return;
        }
        NewAccountLabel.Text = UiText.CreateAccountPrompt.Format(PlayerName.EscapeMarkup(OtherNick.Entry.Text.Trim()));
        SwitchView(View.NewAccount);
    }

    public void OnClickCreateAccount() => BackEndManager.Instance?.CreateAccount(OtherNick.Entry.Text.Trim(), OtherPassword.Entry.Text);

    /// <summary>
    /// Called when the player has signed in, or when the server has accepted a change. Runs the next step, if there is one.
    /// </summary>
    public void CloseAccountPanel()
    {
        var nextStep = _nextStep;
        SetLoginInfoMenu();
        nextStep?.Invoke();
    }

    public void SetLabelWrongPassword() => OtherPassword.ShowError(UiText.WrongPassword);
    public void SetLabelIsBanned() => OtherNick.ShowError(SystemMessages.IsBanned.Title);
    public void SetLabelIncorrectNick() => (Views[(int)View.OtherAccount].IsOn ? OtherNick : Nick).ShowError(SystemMessages.IncorrectNick);
    public void SetLabelNickExist() => Nick.ShowError(SystemMessages.NickExists);

    public void SetLabelNickCosts()
    {
        Refresh();
        Nick.ShowError(NickPriceText);
    }

    public void SetLabelIncorrectMail() => Mail.ShowError(SystemMessages.IncorrectEmail);
    public static void PlayCashRegen() => MenuManager.Instance?.PlayAudioCashRegen();
}
