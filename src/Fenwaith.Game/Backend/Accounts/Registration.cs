using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Creates accounts. At the first start, the player gets a guest account with a random password, which they never see.</summary>
internal sealed class Registration(ServerRequests requests, ServerSession session, UserSettings profile)
{
    /// <summary>Called when the server has the player's account, so that they can sign in.</summary>
    public required Action OnRegistered { get; init; }

    /// <summary>Called when the server couldn't create a guest account.</summary>
    public required Action OnFailed { get; init; }

    /// <summary>Raised when the server doesn't create an account, because this machine is banned.</summary>
    public event Action? MachineBanned;

    /// <summary>Creates a guest account. It gets the player's current name if that is free, and otherwise a random one.</summary>
    public void CreateGuestAccount()
    {
        var currentName = UserManager.Instance.StorePlayerName(); // so that a battle started before the reply uses the same name
        RegisterFreeNick(RegexUtils.IsValidCapitalNick(currentName) ? currentName : new UserName().CreateNickName());
    }

    /// <summary>Registers an account with this name, or with a random one if the name is taken.</summary>
    private void RegisterFreeNick(string nick)
    {
        requests.Log("Get new nick: " + nick);
        requests.Start(Endpoints.IsExistNick, new() { { "nick", nick } }, reply =>
        {
            if (reply == Replies.False) Register(nick);
            else if (reply != Replies.True) OnFailed();
            else if (nick != session.AccountName) RegisterFreeNick(new UserName().CreateNickName());
            else if (ServerLogin.HasCredentials) OnRegistered(); // an earlier reply got lost: this is the player's name
            else ReplaceTakenName();
        }, OnFailed);
    }

    /// <summary>
    /// Stores the name and the password before sending them. If the reply gets lost, the next sign-in finds the account or creates it.
    /// </summary>
    public void Register(string nick)
    {
        session.SetAccountName(nick);
        var password = ServerLogin.Password is { Length: > 0 } existingPassword ? existingPassword : ServerLogin.GeneratePassword();
        ServerLogin.Password = password;
        RequestAccount(nick, password, onCreated: OnRegistered, onRefused: OnFailed, onFailure: OnFailed);
    }

    /// <summary>Asks the server to create an account.</summary>
    public void RequestAccount(string nick, string password, Action onCreated, Action onRefused, Action onFailure)
    {
        var socialName = profile.ServiceLink.Name ?? "not name";
        requests.Start(Endpoints.CreateAccount, new() { { "ni", nick }, { "psw", password }, { "sNick", socialName } }, reply =>
        {
            if (reply == Replies.True) onCreated();
            else if (reply == Replies.BannedDevice) MachineBanned?.Invoke();
            else onRefused();
        }, onFailure);
    }

    /// <summary>
    /// Gives the player a new name, because their current one belongs to another player on this server. They keep all their progress, and
    /// are told about the change.
    /// </summary>
    public void ReplaceTakenName()
    {
        profile.daoManager.SaveBackupFile();
        if (!UserManager.Instance.HasNoProgress) LostName.Store(session.AccountName);
        ServerLogin.DeleteSecret();
        ServerLogin.Password = "";
        RegisterFreeNick(new UserName().CreateNickName());
    }
}
