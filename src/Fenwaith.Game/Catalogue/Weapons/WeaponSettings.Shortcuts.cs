namespace Fenwaith.Game;

/// <summary>Other names for a weapon's stats, and values that no weapon uses. All of them are still sent to other clients.</summary>
public sealed partial record WeaponSettings
{
    private readonly int? _damagePerHit, _fireRate;

    // Copies of the highest damage and the rate of fire. Only the test weapon has other values here.
    public int weaponDamagePerHit { get => _damagePerHit ?? ShellDamageMax; init => _damagePerHit = value; }
    public int weaponFireRate { get => _fireRate ?? (int)ShotsPerMinute; init => _fireRate = value; }
    public int weaponAccuracy { get => Spread; init => Spread = value; }

    // Bursts with a fixed number of shots
    public bool IsDoseShots { get; init; }
    public int NumbersShotsInDose { get; init; } = 1;
    public float TimeUnderShots { get; init; }

    public WeaponSettings ShallowCopy() => this with { };
}
