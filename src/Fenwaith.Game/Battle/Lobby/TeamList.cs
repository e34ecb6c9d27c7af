namespace Fenwaith.Game;

/// <summary>The platoons among the players of a room.</summary>
public sealed class TeamList(IEnumerable<string> records)
{
    public IEnumerable<Team> TeamsByStrength => records.GroupBy(PlayerNames.GetTeam)
        .Where(static platoon => platoon.Key > 0) // 0 for players without a platoon, and -1 for bot hosts
        .Select(static platoon => new Team(platoon))
        .Order(new TeamStrenghtComparer());
}

/// <summary>A platoon: players who want to fight on the same team.</summary>
public sealed class Team(IEnumerable<string> records)
{
    /// <summary>The records of all members, beginning with the weakest one.</summary>
    public IReadOnlyList<string> PlayerRecords { get; } = [.. records.Order(StringComparer.Ordinal)];
    public int Strength => PlayerRecords.Sum(static record => ParticipantRecord.Parse(record).Strength);
}

public sealed class TeamStrenghtComparer : IComparer<Team>
{
    public int Compare(Team? a, Team? b) => (a?.Strength ?? 0).CompareTo(b?.Strength ?? 0);
}
