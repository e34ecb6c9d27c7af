namespace Fenwaith.Game;

/// <summary>The wars of the player's clan: their schedule, the team for the next one, and what its players and officers can do.</summary>
public sealed class ClanWars
{
    public ClanWars(Messenger messenger, UserSettings profile, Contacts contacts, PlayerClan clan, Platoon platoon, ChatNotices notices)
    {
        Schedule = new(messenger, clan, notices);
        Team = new(messenger, contacts, clan, Schedule, notices);
        TeamSelection = new(messenger, profile, clan, Schedule, Team, notices);
        Declaration = new(messenger, clan, Team, notices);
        Entry = new(messenger, Schedule, Team, platoon, notices);
        Countdown = new(Schedule, Team, Entry, notices);

        clan.Loaded += Team.LoadAll;
        clan.Cleared += Clear;
        Schedule.WarEnded += Team.Load; // each war has its own team
    }

    public WarSchedule Schedule { get; }
    public WarTeam Team { get; }
    public WarTeamSelection TeamSelection { get; }
    public WarDeclaration Declaration { get; }
    public WarEntry Entry { get; }
    public WarCountdown Countdown { get; }

    internal void Clear()
    {
        Schedule.Clear();
        Team.Clear();
        Declaration.Clear();
        Countdown.Clear();
    }
}
