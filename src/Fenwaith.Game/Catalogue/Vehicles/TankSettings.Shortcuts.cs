namespace Fenwaith.Game;

/// <summary>Other names for a vehicle's stats.</summary>
public sealed partial record TankSettings
{
    private readonly int? _sentHitPoints, _sentSpeed;

    // Copies of the hit points and the speed. They are sent to other clients, which ignore them. Bots and boosters make them differ.
    public int HP { get => _sentHitPoints ?? HitPoints; init => _sentHitPoints = value; }
    public int engineSpeed { get => _sentSpeed ?? MaxSpeed; init => _sentSpeed = value; }

    public int shieldHP { get => HitPoints; init => HitPoints = value; }
    public int shieldRicochet { get => RicochetChance; init => RicochetChance = value; }
    public int shieldHitAbsorption { get => Armour; init => Armour = value; }
    public int engineFlammability { get => FireChance; init => FireChance = value; }
    public int engineCannonTurretRotation { get => TurretTurnSeconds; init => TurretTurnSeconds = value; }
    public int Turret360RotationInSecs { get => TurretTurnSeconds; init => TurretTurnSeconds = value; }
    public int flamabilityResist { get => IsFireResistant ? 1 : 0; init => IsFireResistant = value == 1; }
    public int rangeRange { get => UnboostedViewRange; init => UnboostedViewRange = value; }
    public int rangeZoom { get => Zoom; init => Zoom = value; }

    /// <summary>Speed of the turret's rotation, in degrees per second.</summary>
    public float TurretSpeed => CalcTurretSpeed(TurretTurnSeconds);
    public static float CalcTurretSpeed(int seconds) => 360f / seconds;

    public TankSettings ShallowCopy() => this with { };
}
