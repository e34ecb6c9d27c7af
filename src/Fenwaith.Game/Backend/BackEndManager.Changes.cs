using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Changes the account's password, name and mail address. The server only accepts such changes from the machine on which the player is
/// signed in, or with a code that was sent by mail.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>Requests a mail with a code for resetting the password. The player has to enter the account's mail address.</summary>
    public void ForgotPassword(string nick, string mail) =>
        StartRequest(Endpoints.ForgotPassword, new() { { "ni", nick }, { "mail", mail } }, reply =>
        {
            var window = WindowManager.ShowWindowSystemMessage();
            if (reply == Replies.Ok) window?.SetLabelCodeSent(nick, mail);
            else window?.SetLabelErrorSendPassword();
        }, ShowNoConnection, onRateLimited: () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyEmails(nick, mail));

    /// <summary>Sets a new password with the code from the mail, and signs in with that password.</summary>
    public void ResetPasswordWithCode(string nick, string mail, string code, string newPassword) =>
        StartRequest(
            Endpoints.ForgotPassword, new() { { "ni", nick }, { "mail", mail }, { "code", code }, { "psw", newPassword } }, reply =>
        {
            if (reply != Replies.Ok) WindowManager.ShowWindowSystemMessage()?.SetLabelWrongCode(nick, mail, newPassword);
            else if (nick == AccountName) SignInAgain(newPassword);
            else ChangeUser(nick, newPassword);
        }, ShowNoConnection, onRateLimited: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries());

    /// <summary>Tells the player that there is no connection to the server, or that this version of the game is too old.</summary>
    private static void ShowNoConnection()
    {
        var window = WindowManager.ShowWindowSystemMessage();
        if (State == LoginState.VersionEnd) window?.SetLabelOutDateVersion();
        else window?.SetLabelCheckConnection();
    }

    /// <summary>Whether the player is signed in on this machine and can change the account. If not, tells them why.</summary>
    private static bool CanChangeAccount()
    {
        if (!IsReady && !WarnIfCannotPlay()) ShowNoConnection();
        return IsReady;
    }

    /// <summary>Changes the password. This signs out all machines, so this machine signs in again immediately.</summary>
    /// <param name="onAccepted">Called when the server has accepted the new password, before this machine signs in again.</param>
    public void ChangePassword(string newPassword, Action? onAccepted = null)
    {
        if (IsChangeUser || !CanChangeAccount()) return;
        IsChangeUser = true;
        ServerLogin.Password = newPassword; // in case the reply gets lost: the next sign-in then tries the new password
        StartRequest(Endpoints.ChangePassword, new() { { "npsw", newPassword } }, reply =>
        {
            IsChangeUser = false;
            if (reply == Replies.Ok)
            {
                onAccepted?.Invoke();
                RestartSignIn(Replies.PasswordChanged);
            }
            else
            {
                ServerLogin.Password = "";
                if (reply == Replies.WrongSender) RequestRefusalReason();
                else ShowNoConnection();
            }
        }, HandleNoConnection);
    }

    public void ChangeNick(string newNick) => PostChangeNick(newNick, isFree: false);
    public void ChangeNickFirst(string newNick) => PostChangeNick(newNick, isFree: true);

    /// <summary>
    /// Whether the account panel is open. If so, errors are shown there, next to the name or mail address that was entered.
    /// </summary>
    private static bool IsAccountPanelOpen => MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true;

    /// <summary>Whether a name is the player's current one, ignoring case. Changing only the case is free.</summary>
    private static bool IsCurrentName(string nick) => nick.Equals(AccountName, StringComparison.OrdinalIgnoreCase);

    private void PostChangeNick(string newNick, bool isFree)
    {
        if (!GameNetwork.IsConnected) GameNetwork.DisconnectFromServer(); // cancels a connection attempt that would use the old name
        var price = isFree || IsCurrentName(newNick) ? 0 : Endpoints.NickChangePrice;
        PostParams form = new() { { "nnick", newNick }, { "coins", UserSettings.Instance.Coins }, { "free", isFree ? 1 : 0 } };
        PlaceOrder(CreateNickOrder(newNick, price), form);
    }

    private static Order CreateNickOrder(string newNick, int price) => new(Endpoints.ChangeNick, newNick, price)
    {
        OnReply = reply => HandleNickChangeReply(reply, newNick, isFree: price == 0),
        OnReplyLost = ShowNoConnection,
        RequestResult = RequestProfile,
        IsOrderGranted = reply => UserSettings.GetPlayerName(ServerLogin.Cipher.Decrypt(reply) ?? "") == newNick,
    };

    private static void HandleNickChangeReply(string reply, string newNick, bool isFree)
    {
        if (reply == Replies.WrongSender) return; // no longer signed in; RequestRefusalReason tells the player why
        if (reply == Replies.NickChangeCostsCoins)
        {
            UserSettings.Instance.IsFreeNickChange = true; // the player has used the free change on another machine
            if (IsAccountPanelOpen) AccountPanelController.Instance?.SetLabelNickCosts();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickCosts();
            return;
        }
        if (reply != Replies.Ok)
        {
            if (IsAccountPanelOpen) AccountPanelController.Instance?.SetLabelNickExist();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
            return;
        }
        if (ServerLogin.Secret is { } secret) ServerLogin.Store(newNick, secret.Text, ServerLogin.HasOwnPassword);
        if (!IsCurrentName(newNick)) UserSettings.Instance.IsFreeNickChange = true;
        NicknameTracker.AddNickChanges([(AccountName, newNick)]); // the teammate in the platoon may still use the old name
        SetAccountName(newNick);
        ChatManager.Instance?.Setup(); // other players only know the old name
        if (!isFree) AccountPanelController.PlayCashRegen();
        AccountPanelController.Instance?.SendEmail();
    }

    /// <summary>Changes the account's mail address. The old address isn't notified.</summary>
    public void ChangeEmail(string newEmail) => StartRequest(Endpoints.ChangeEmail, new() { { "nmail", newEmail } }, reply =>
    {
        if (reply == Replies.Ok) ServerLogin.Mail = newEmail.ToLowerInvariant();
    });

    /// <summary>Adds a mail address to the account.</summary>
    public void SendUserInfo(string mail)
    {
        if (!CanChangeAccount()) return;
        StartRequest(Endpoints.SendUserInfo, new() { { "crc", Endpoints.ProofText }, { "mail", mail.ToLowerInvariant() } }, reply =>
        {
            if (reply == Replies.False)
            {
                if (IsAccountPanelOpen) AccountPanelController.Instance?.SetLabelIncorrectMail();
                else WindowManager.ShowWindowSystemMessage()?.SetLabelIncorrectMail();
            }
            if (reply != "") return; // refused, or no longer signed in, which RequestRefusalReason tells the player
            ServerLogin.Mail = mail;
            AccountPanelController.Instance?.SetLoginInfoMenu();
            WindowManager.ShowWindowSystemMessage()?.SetLabelCheckEmailAccountInfo();
        }, ShowNoConnection);
    }
}
