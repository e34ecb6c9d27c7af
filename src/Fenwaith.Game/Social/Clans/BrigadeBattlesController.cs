namespace Fenwaith.Game;

/// <summary>Short names for the wars of the player's clan. See <see cref="WarSchedule"/> and <see cref="WarTeam"/>.</summary>
public static class BrigadeBattlesController
{
    public const int MaxPlayersInBrigadeWar = WarTeam.MaxPlayers;

    public static IReadOnlyList<BrigadeWar> Wars => Social.Wars.All;
    public static BrigadeWar? ActualBrigadeWar => Social.Wars.CurrentWar;
    public static DateTime ServerTime => Social.Wars.ServerClock.Now;
    public static double? TimeToWar => Social.WarCountdown.SecondsLeft;
    public static IReadOnlyList<string> WarPlayers => Social.WarTeam.Players;

    public static void Setup() => Social.WarTeam.LoadAll();
    public static void StartCheckingWar() => Social.WarTeam.LoadAll();
    public static void Reset() => Social.ClearWars();
    public static void SetTime(double seconds) => Social.WarCountdown.StartOther(seconds);
    public static void Update() => Social.WarCountdown.Update();
    public static void GetNewClanWarMessages() => Social.WarTeam.FetchMessages();

    public static void PasteClans(IReadOnlyList<ClanItem> clans) => Social.WarDeclaration.SetOpponents(clans);
    public static void DeclareBattle(ClanItem enemyClan, Action<Phrase> onRefused) => Social.WarDeclaration.Declare(enemyClan, onRefused);
    public static void AddUserToBattle(string nick) => Social.WarTeamSelection.Add(nick);
    public static void SendDeleteUserFromBattle(string nick) => Social.WarTeamSelection.Remove(nick);
}
