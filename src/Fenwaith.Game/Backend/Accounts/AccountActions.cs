namespace Fenwaith.Game;

/// <summary>What players can do with their accounts. All except <see cref="ChangeMail"/> tell the player if they fail.</summary>
internal sealed class AccountActions(
    ServerSession session, AccountSwitch accountSwitch, AccountChanges changes, NickChange nickChange, AccountMessages messages,
    UserSettings profile, UserManager player)
{
    // Signing in

    /// <summary>Signs in to another account. The player continues with the progress that they have made there.</summary>
    public void SignIn(string nick, string password) =>
        accountSwitch.SignInWithPassword(nick, password, messages.ShowSignInRefused);

    /// <summary>Signs in to the player's own account again, with a new password. They keep the progress on this machine.</summary>
    public void SignInAgain(string newPassword) => accountSwitch.SignInWithPassword(
        session.AccountName, newPassword, messages.ShowSignInAgainRefused, keepsProgress: true);

    /// <summary>Signs in to the account that has the player's lost name, and moves their current progress to that account.</summary>
    public void ClaimName(string nick, string password) => accountSwitch.SignInWithPassword(
        nick, password, refusal => messages.ShowClaimRefused(refusal, nick), keepsProgress: true);

    /// <param name="showAccountRefused">Shows that there is no such account, or that the player is banned.</param>
    public void SignInWithService(LinkedAccount link, Action<SwitchRefusal> showAccountRefused) =>
        accountSwitch.SignInWithService(link, refusal => messages.ShowRefusal(refusal, showAccountRefused));

    /// <summary>Before the player opens another account, suggests a password if they couldn't return to the current one.</summary>
    /// <param name="openOtherAccount">Opens the other account, or the page on which the player can sign in to it.</param>
    public void PrepareSwitch(Action openOtherAccount)
    {
        var canReturn = session.Login.HasOwnPassword || profile.ServiceLink.Exists;
        // Players without any progress have nothing to lose. They are probably on a new computer and only want to sign in.
        if (canReturn || player.HasNoProgress) openOtherAccount();
        else messages.SuggestPassword(openOtherAccount);
    }

    // Creating an account

    public void Create(string nick, string password)
    {
        accountSwitch.CreateOtherAccount(nick, password, HandleResult, onRefused: messages.ShowSignInRefused);

        void HandleResult(RegistrationResult result)
        {
            switch (result)
            {
                case RegistrationResult.NoConnection: messages.ShowNoConnection(); break;
                case RegistrationResult.NameRefused: messages.ShowNameNotAllowed(); break;
                case RegistrationResult.MachineBanned: break; // Registration has already told the player
                case RegistrationResult.Created:
                    messages.ShowSignInForm(); // in case the sign-in fails
                    SignIn(nick, password);
                    break;
            }
        }
    }

    /// <summary>Creates a new account if its name is free. Several accounts may have the same mail address.</summary>
    public void CreateIfFree(string nick, string password, string mail) => changes.CheckNewAccount(nick, mail, result =>
    {
        if (result is AccountCheck.Free or AccountCheck.MailTaken) Create(nick, password);
        else messages.ShowNewAccountCheck(result, nick);
    });

    public void ConfirmNick(string nick, string mail)
    {
        messages.ShowConnecting();
        changes.CheckNewAccount(nick, mail, result => messages.ShowNewAccountCheck(result, nick));
    }

    // Changing the password, the mail address or the name

    public void RequestResetCode(string nick, string mail) =>
        changes.RequestResetCode(nick, mail, result => messages.ShowResetCode(result, nick, mail));

    public void ResetPassword(string nick, string mail, string code, string newPassword) =>
        changes.ResetPassword(nick, mail, code, newPassword, result =>
        {
            if (result != ChangeResult.Accepted) messages.ShowResetFailed(result, nick, mail, newPassword);
            else if (nick == session.AccountName) SignInAgain(newPassword);
            else SignIn(nick, newPassword);
        });

    /// <param name="onAccepted">Called when the server has accepted the new password, before this machine signs in again.</param>
    public void ChangePassword(string newPassword, Action? onAccepted = null) => changes.ChangePassword(newPassword, result =>
    {
        if (result == ChangeResult.Accepted) onAccepted?.Invoke();
        else messages.ShowPasswordNotChanged(result);
    });

    public void ChangeMail(string newMail) => changes.ChangeMail(newMail);
    public void AddMail(string mail) => changes.AddMail(mail, messages.ShowAddedMail);

    /// <summary>Changes the player's name: for free the first time, and later for coins.</summary>
    public void ChangeNick(string newNick) => nickChange.Order(newNick, isFree: !profile.HasUsedFreeNickChange);

    public void BuyNick(string newNick) => nickChange.Order(newNick, isFree: false);
    public void ChangeNickForFree(string newNick) => nickChange.Order(newNick, isFree: true);
}
