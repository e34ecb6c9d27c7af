namespace Fenwaith.Game;

/// <summary>The types of projectiles. Only the red ones and the rocket have templates.</summary>
public enum ShellType
{
    RedProjectile, BlueProjectile, YellowProjectile, RedMediumProjectile, BlueMediumProjectile, YellowMediumProjectile,
    RedLaser, BlueLaser, YellowLaser, RedMediumLaser, BlueMediumLaser, YellowMediumLaser, rocket,
}
