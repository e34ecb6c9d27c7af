using Fenwaith.Net;

namespace Fenwaith.Game;

// Shortcuts to the lobby room, and to what its players can do together.
public sealed partial class ChatManager
{
    public const string allChatRoomName = Protocol.LobbyRoom;

    /// <summary>The player's nickname, as other players see it.</summary>
    internal static string OwnName => UserManager.Instance.StorePlayerName();

    public bool IsPlatoonActual => IsLeavingForBattle;

    /// <inheritdoc cref="LobbyConnection.Join"/>
    public void Setup() => _connection.Join();
    public static void ConnectToChatRoom() => LobbyConnection.Connect();

    public void OnClickMakeTeamPlay() => _platoonJourney.Start();
    internal void DecodeMessage(string message) => _platoonJourney.HandleMessage(message);
    internal static int GetMaxMatchMaking(int ownLevel, int teammateLevel) => Matchmaking.GetPlatoonLevel(ownLevel, teammateLevel);

    public static bool SendAllChatMessage(string text) => Social.Instance.PublicChat.Send(text);
    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    public static IReadOnlyList<Player> GetUserList() => LobbyRoom.OtherPlayers;
    public static bool UserIsOnline(string name) => LobbyRoom.Contains(name);
    public static Player? GetTargetPlayer(string name) => LobbyRoom.Find(name);
    public static string CorrectPlayerName(string name) => PlayerNames.GetNick(name);
}
