namespace Fenwaith.Game;

/// <summary>What one player has done in a battle.</summary>
public sealed class PlayerStats
{
    public int XP { get; set; }
    public int TotalCoins { get; set; }
    public int Gold { get; set; }
}
