namespace Fenwaith.Game;

/// <summary>One participant of a battle.</summary>
public sealed class GCPlayer
{
    public string NickName { get; set; } = "";

    /// <summary>Place in the starting list, from 1.</summary>
    public int ID { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public bool IsTeamA { get; set; }
    public bool IsPlatinum { get; set; }

    /// <summary>Place on the own side, from 1.</summary>
    public int OrderInTeam { get; set; }
}
