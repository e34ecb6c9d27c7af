namespace Fenwaith.Game;

/// <summary>How near to its enemies a bot goes, in metres. Vehicles can name other settings of the battle than the usual ones.</summary>
public sealed record AISettings(string Name = AISettings.Usual, float minDistanceToEnemy = 25, float maxDistanceToEnemy = 50)
{
    public const string Usual = "default";
}
