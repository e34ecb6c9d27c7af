namespace Fenwaith.Game;

/// <summary>Aims the turret and the gun at a point that a bot has chosen, instead of the one under the player's crosshair.</summary>
public sealed class BotAim(TurretAim turret)
{
    /// <summary>With <see cref="IsGunInstant"/>, the gun moves as if this many times more time had passed.</summary>
    private const float InstantGunFactor = 100;

    /// <summary>Whether a bot controls the turret, and not the player.</summary>
    public bool IsInControl { get; set; }

    /// <summary>Whether the turret follows the target. If not, a bot's turret stays where it is.</summary>
    public bool IsFollowingTarget { get; set; }
    public Vector3 Target { get; set; }

    /// <summary>Whether the gun moves up and down to its target instantly.</summary>
    public bool IsGunInstant { get; set; }

    public void Update(float seconds)
    {
        if (!IsFollowingTarget) return;
        turret.RotateTurret(Target, seconds);
        turret.ElevateGun(Target, IsGunInstant ? seconds * InstantGunFactor : seconds);
    }
}
