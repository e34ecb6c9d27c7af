using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the room that everybody in the menu shares. It tells who is there and wakes others; what is said stands on the
/// server, not in the room. The menu works without it too.
/// </summary>
public sealed class ChatManager : Component, IRoomListener
{
    public const string allChatRoomName = "all_chat_room";

    public static ChatManager? Instance => Known<ChatManager>.One;

    private static RoomClient Client => GameNetwork.Client;
    private static bool IsInLobbyRoom => Client.Room?.Name == allChatRoomName;

    public override void Started()
    {
        if (Client.IsConnected) Client.PlayerName = UserSettings.Instance.PlayerName;
    }

    /// <summary>Whenever the menu opens, and once the player has signed in.</summary>
    public void Setup()
    {
        if (Client.IsConnected) Client.PlayerName = CorrectPlayerName(UserSettings.Instance.PlayerName);
        if (!IsInLobbyRoom) ConnectToChatRoom();
    }

    public static void ConnectToChatRoom() => GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, AppConstant.VersionCommCenter);

    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    /// <summary>The nick inside a player's name, which is a whole record in a battle.</summary>
    public static string CorrectPlayerName(string name) => PlayerNames.NickOf(name);

    public static IReadOnlyList<Player> GetUserList() => Client.Room?.Others ?? [];
    public static bool UserIsOnline(string name) => GetUserList().Any(player => player.Name.Trim() == name.Trim());
    public static Player? GetTargetPlayer(string name) => GetUserList().FirstOrDefault(player => player.Name == name);

    // ---- what the room tells ----

    void IRoomListener.ConnectedToMaster() => Client.PlayerName = UserSettings.Instance.PlayerName;
    void IRoomListener.JoinedLobby() => Client.JoinOrCreate(new() { Name = allChatRoomName });

    void IRoomListener.JoinedRoom()
    {
        AppManager.FirstConnection = true;
        GoOn();
    }

    void IRoomListener.JoinFailed(RoomFailure cause, string message) => Client.Create(new() { Name = allChatRoomName });

    void IRoomListener.CreateFailed(RoomFailure cause, string message)
    {
        FWDebug.Log($"No room for everybody: {cause} {message}");
        GoOn();
        OnClickBackButton();
    }

    void IRoomListener.ConnectFailed(LossCause cause)
    {
        FWDebug.Log($"No connection: {cause}");
        GoOn();
    }

    /// <summary>Once a run, whether there is a room or not.</summary>
    private static void GoOn()
    {
        if (AppManager.IsLoginComplete) return;
        AppManager.IsLoginComplete = true;
        StartManager.Instance?.ShowNewsPanel();
    }
}
