namespace Fenwaith.Game;

/// <summary>Short names for the wars of the player's clan. See <see cref="WarSchedule"/> and <see cref="WarTeam"/>.</summary>
public static class BrigadeBattlesController
{
    public const int MaxPlayersInBrigadeWar = WarTeam.MaxPlayers;

    public static IReadOnlyList<BrigadeWar> Wars => Social.Instance.Wars.All;
    public static BrigadeWar? ActualBrigadeWar => Social.Instance.Wars.CurrentWar;
    public static DateTime ServerTime => Social.Instance.Wars.ServerClock.Now;
    public static double? TimeToWar => Social.Instance.WarCountdown.SecondsLeft;
    public static IReadOnlyList<string> WarPlayers => Social.Instance.WarTeam.Players;

    public static void Setup() => Social.Instance.WarTeam.LoadAll();
    public static void StartCheckingWar() => Social.Instance.WarTeam.LoadAll();
    public static void Reset() => Social.Instance.ClearWars();
    public static void SetTime(double seconds) => Social.Instance.WarCountdown.StartOther(seconds);
    public static void Update() => Social.Instance.WarCountdown.Update();
    public static void GetNewClanWarMessages() => Social.Instance.WarTeam.FetchMessages();

    public static void PasteClans(IReadOnlyList<ClanItem> clans) => Social.Instance.WarDeclaration.SetOpponents(clans);
    public static void DeclareBattle(ClanItem enemyClan, Action<Phrase> onRefused) => Social.Instance.WarDeclaration.Declare(enemyClan, onRefused);
    public static void AddUserToBattle(string nick) => Social.Instance.WarTeamSelection.Add(nick);
    public static void SendDeleteUserFromBattle(string nick) => Social.Instance.WarTeamSelection.Remove(nick);
}
