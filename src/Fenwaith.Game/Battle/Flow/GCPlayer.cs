namespace Fenwaith.Game;

/// <summary>One participant of a battle. Whoever takes one has a copy.</summary>
public record struct GCPlayer
{
    /// <summary>Place in the starting list, from 1; 0 is nobody.</summary>
    public int ID { get; set; }
    public bool IsTeamA { get; set; }
    public bool IsPlatinum { get; set; }

    /// <summary>Place on the own side, from 1.</summary>
    public int OrderInTeam { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public string NickName { get => field ?? ""; set; }
}
