namespace Fenwaith.Game;

internal enum RegistrationResult { Created, NameRefused, MachineBanned, NoConnection }

/// <summary>Creates accounts. At the first start, the player gets a guest account with a random password, which they never see.</summary>
internal sealed class Registration(ServerRequests requests, ServerSession session, UserSettings profile, UserManager player)
{
    /// <summary>What the server expects as the player's name at an external service if they have linked none.</summary>
    private const string NoServiceUserName = "not name";

    /// <summary>Raised when the server has the player's account, so that they can sign in.</summary>
    public event Action? Registered;

    /// <summary>Raised when the server couldn't create the player's account, unless that is because of a ban.</summary>
    public event Action? Failed;

    /// <summary>Raised when the server doesn't create an account, because this machine is banned.</summary>
    public event Action? MachineBanned;

    /// <summary>Creates a guest account. It gets the player's current name if that is free, and otherwise a random one.</summary>
    public void CreateGuestAccount()
    {
        var currentName = player.Nickname.UpdateFromAccount(); // so that a battle started before the reply uses the same name
        RegisterIfFree(RegexUtils.IsValidCapitalNick(currentName) ? currentName : NicknameGenerator.Create());
    }

    /// <summary>Gives the player a new name, because theirs is taken on this server. They keep their progress, and are told.</summary>
    public void ReplaceTakenName()
    {
        profile.Store.SaveBackup();
        if (!player.HasNoProgress) LostName.Store(session.AccountName);
        session.Login.ForgetAccount();
        session.Login.Password = "";
        RegisterIfFree(NicknameGenerator.Create());
    }

    private void RegisterIfFree(string nick)
    {
        requests.WriteLog("Get new nick: " + nick);
        requests.Send(Endpoints.CheckNick, new() { { "nick", nick } },
            onReply: reply => HandleNickCheck(nick, reply),
            onFailure: () => Failed?.Invoke());
    }

    /// <param name="reply">Whether there is an account with this name.</param>
    private void HandleNickCheck(string nick, string reply)
    {
        switch (reply)
        {
            case Replies.False: Register(nick); break;
            case Replies.True: HandleTakenName(nick); break;
            default: Failed?.Invoke(); break;
        }
    }

    private void HandleTakenName(string nick)
    {
        if (nick != session.AccountName) RegisterIfFree(NicknameGenerator.Create());
        else if (session.Login.HasCredentials) Registered?.Invoke(); // it's the player's own account: an earlier reply got lost
        else ReplaceTakenName();
    }

    public void Register(string nick)
    {
        // Store the name and the password before sending them, so that the next sign-in works even if the reply gets lost.
        session.SetAccountName(nick, profile);
        RequestAccount(nick, session.Login.PreparePassword(), result =>
        {
            if (result == RegistrationResult.Created) Registered?.Invoke();
            else if (result != RegistrationResult.MachineBanned) Failed?.Invoke();
        });
    }

    /// <summary>Asks the server to create an account, without storing its name and password on this machine.</summary>
    public void RequestAccount(string nick, string password, Action<RegistrationResult> onFinished)
    {
        RequestForm form = new()
        {
            { AccountFields.Nick, nick },
            { AccountFields.Password, password },
            { AccountFields.ServiceUserName, profile.ServiceLink.Name ?? NoServiceUserName },
        };
        requests.Send(Endpoints.CreateAccount, form, HandleReply, onFailure: () => onFinished(RegistrationResult.NoConnection));

        void HandleReply(string reply)
        {
            if (reply == Replies.BannedDevice) MachineBanned?.Invoke();
            onFinished(reply switch
            {
                Replies.True => RegistrationResult.Created,
                Replies.BannedDevice => RegistrationResult.MachineBanned,
                _ => RegistrationResult.NameRefused,
            });
        }
    }
}
