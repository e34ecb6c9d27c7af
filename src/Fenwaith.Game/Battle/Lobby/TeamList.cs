using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The platoons among the players of a room.</summary>
public sealed class TeamList
{
    private readonly List<Team> _teams = [];

    public TeamList(IEnumerable<string> records)
    {
        foreach (var record in records)
        {
            var id = PlayerNames.GetTeam(record);
            if (id <= 0) continue;
            if (_teams.Find(team => team.TeamId == id) is not { } team) _teams.Add(team = new(id));
            team.Add(record);
        }
    }

    public IEnumerable<Team> TeamsByStrength => _teams.Order(new TeamStrenghtComparer());
}

/// <summary>A platoon: players who want to fight on the same team.</summary>
public sealed class Team(int teamId)
{
    public int TeamId => teamId;
    public int Strength { get; private set; }

    /// <summary>The records of all members, beginning with the weakest one.</summary>
    public List<string> PlayerRecords { get; } = [];

    public void Add(string record)
    {
        PlayerRecords.Add(record);
        PlayerRecords.Sort(StringComparer.Ordinal);
        Strength += ParticipantRecord.Parse(record).Strength;
    }
}

public sealed class TeamStrenghtComparer : IComparer<Team>
{
    public int Compare(Team? a, Team? b) => (a?.Strength ?? 0).CompareTo(b?.Strength ?? 0);
}
