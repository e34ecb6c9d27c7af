namespace Fenwaith.Game;

/// <summary>A platoon: players who want to fight on the same team.</summary>
public sealed class Team(int teamId)
{
    public int TeamId => teamId;

    /// <summary>The total strength of all members.</summary>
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
