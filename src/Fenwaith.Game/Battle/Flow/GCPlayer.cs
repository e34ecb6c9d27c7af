namespace Fenwaith.Game;

/// <summary>A participant in a battle. This is a value type, so changing a copy doesn't change the original.</summary>
public record struct GCPlayer
{
    /// <summary>The participant's number on the starting list, beginning with 1. 0 if there is no player.</summary>
    public int ID { get; set; }
    public bool IsTeamA { get; set; }
    public bool IsPlatinum { get; set; }

    /// <summary>The participant's number within the team, beginning with 1.</summary>
    public int OrderInTeam { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public string NickName { get => field ?? ""; set; }
}
