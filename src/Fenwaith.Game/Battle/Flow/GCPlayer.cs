namespace Fenwaith.Game;

/// <summary>A participant in a battle. It's a value type, so changing a copy doesn't change the original.</summary>
public record struct GCPlayer
{
    /// <summary>Position on the starting list, from 1; 0 when there is no player.</summary>
    public int ID { get; set; }
    public bool IsTeamA { get; set; }
    public bool IsPlatinum { get; set; }

    /// <summary>Position within the side, from 1.</summary>
    public int OrderInTeam { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public string NickName { get => field ?? ""; set; }
}
