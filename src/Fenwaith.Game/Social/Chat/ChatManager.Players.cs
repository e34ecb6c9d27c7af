using Fenwaith.Net;

namespace Fenwaith.Game;

// Who is in the lobby room, calls to them, and battles with them.
public sealed partial class ChatManager
{
    public const string allChatRoomName = Protocol.LobbyRoom;

    public static ChatManager? Instance => Registry<ChatManager>.NewestComponent;

    /// <summary>The player's nickname, as other players see it.</summary>
    internal static string OwnName => UserManager.Instance.StorePlayerName();

    /// <summary>Whether the player is currently joining the battle of a platoon or a clan war.</summary>
    public bool IsPlatoonActual => _platoonJourney.IsUnderWay || _warJourney.IsUnderWay;

    public void OnClickMakeTeamPlay() => _platoonJourney.Start();
    internal void DecodeMessage(string message) => _platoonJourney.HandleMessage(message);

    internal void StartBrigadeWar()
    {
        if (!_platoonJourney.IsJoining) _warJourney.Start();
    }

    /// <summary>
    /// Sends a remote call to its receivers. Players who aren't in the lobby room don't receive it. They get the same information from the
    /// server when they return.
    /// </summary>
    /// <param name="receiverNick">Nick of the receiver, if neither the type of the call nor its text determines who that is.</param>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "") => _callLink?.Call(lobbyCall, text, receiverNick);

    public static bool SendAllChatMessage(string text) => Social.PublicChat.Send(text);
    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    /// <summary>Extracts the nickname from a player's network name, which contains additional data during a battle.</summary>
    public static string CorrectPlayerName(string name) => PlayerNames.GetNick(name);

    public static IReadOnlyList<Player> GetUserList() => Client.Room?.OtherPlayers ?? [];
    public static bool UserIsOnline(string name) => GetUserList().Any(player => player.Name.Trim() == name.Trim());

    /// <summary>
    /// Finds a player in the lobby room by name. After a crash and restart, a player is listed twice until the server drops the old
    /// connection, so this returns the latest entry.
    /// </summary>
    public static Player? GetTargetPlayer(string name) => GetUserList().LastOrDefault(player => player.Name == name);

    /// <summary>
    /// Returns the matchmaking level for both players of a platoon. This is the higher one, except that a beginner with their first vehicle
    /// joins the teammate's level.
    /// </summary>
    internal static int GetMaxMatchMaking(int ownLevel, int teammateLevel)
    {
        const int beginnerLevel = (int)MatchMakingLevel.Novice;
        if (ownLevel == beginnerLevel) return teammateLevel;
        return teammateLevel == beginnerLevel ? ownLevel : Math.Max(ownLevel, teammateLevel);
    }
}
