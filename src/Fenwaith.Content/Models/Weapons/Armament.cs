namespace Fenwaith.Content;

/// <summary>Types of cannons. Players can tell from a cannon's look how it fires.</summary>
public enum CannonKind
{
    /// <summary>Long barrels with a muzzle brake: strong shots, from one barrel after the other.</summary>
    Gun,

    /// <summary>A rotating bundle of thin barrels: fires without a pause until it has to cool down.</summary>
    Rotary,

    /// <summary>Rings around a bright lens: fast bolts.</summary>
    Laser,
}

/// <summary>The rocket boxes of a vehicle.</summary>
/// <param name="BoxCount">Number of boxes: one on the left, or one on each side.</param>
/// <param name="SalvoSize">Number of rockets in a salvo. A full load of rockets always consists of complete salvos.</param>
public sealed record RocketLauncher(int BoxCount, int ColumnCount, int RowCount, int SalvoSize, float SecondsBetweenRockets)
{
    public int TubesPerBox => ColumnCount * RowCount;

    public Vector2 GetTubeCell(int tubeIndex) =>
        new(tubeIndex % ColumnCount - (ColumnCount - 1) / 2f, tubeIndex / ColumnCount - (RowCount - 1) / 2f);
}

/// <summary>The two weapons of a vehicle: its cannon, which other vehicles can carry too, and its rocket launcher.</summary>
public sealed record Armament(Tank Vehicle, CannonKind Cannon, int BarrelCount, RocketLauncher Launcher)
{
    private const CannonKind Gun = CannonKind.Gun, Rotary = CannonKind.Rotary, Laser = CannonKind.Laser;

    private static readonly ImmutableArray<Armament> _armaments =
    [
        //  vehicle         cannon  barrels  launcher: boxes, columns, rows, salvo, seconds between rockets
        new(Tanks.Mosquito, Gun,    1,   new(1,    1,      3,   3,    0.3f)),
        new(Tanks.Hawker,   Gun,    1,   new(1,    1,      3,   3,    0.3f)),
        new(Tanks.Stinger,  Gun,    2,   new(1,    1,      3,   3,    0.3f)),
        new(Tanks.Gremlin,  Rotary, 2,   new(1,    2,      2,   4,    0.3f)),
        new(Tanks.Gadfly,   Gun,    1,   new(2,    1,      2,   4,    0.3f)),
        new(Tanks.Hornet,   Gun,    2,   new(2,    2,      2,   4,    0.3f)),
        new(Tanks.Gecko,    Gun,    2,   new(2,    2,      3,   3,    0.35f)),
        new(Tanks.Firefly,  Laser,  2,   new(2,    2,      3,   3,    0.35f)),
        new(Tanks.Rapier,   Gun,    2,   new(2,    3,      3,   3,    0.4f)),
        new(Tanks.Triton,   Gun,    4,   new(2,    3,      3,   3,    0.4f)),
        new(Tanks.Reaper,   Gun,    1,   new(1,    1,      3,   3,    0.18f)),
        new(Tanks.Hunter,   Gun,    1,   new(1,    1,      3,   3,    0.18f)),
        new(Tanks.Inferno,  Rotary, 1,   new(1,    1,      3,   3,    0.18f)),
        new(Tanks.Shadow,   Gun,    2,   new(1,    2,      2,   4,    0.18f)),
        new(Tanks.Raven,    Laser,  1,   new(2,    1,      2,   4,    0.18f)),
        new(Tanks.Zephyr,   Rotary, 2,   new(2,    2,      2,   4,    0.18f)),
        new(Tanks.Seth,     Laser,  2,   new(2,    2,      3,   3,    0.2f)),
        new(Tanks.Trident,  Gun,    3,   new(2,    2,      3,   3,    0.2f)),
        new(Tanks.Draco,    Laser,  2,   new(2,    3,      3,   3,    0.22f)),
        new(Tanks.Lucipher, Laser,  4,   new(2,    3,      3,   3,    0.22f)),
        new(Tanks.Bertha,   Gun,    1,   new(1,    3,      1,   3,    0.4f)),
        new(Tanks.FatMary,  Gun,    1,   new(1,    3,      1,   3,    0.4f)),
        new(Tanks.Edna,     Gun,    2,   new(1,    3,      1,   3,    0.4f)),
        new(Tanks.Lilly,    Rotary, 2,   new(1,    2,      2,   4,    0.4f)),
        new(Tanks.Marlin,   Rotary, 1,   new(2,    1,      2,   4,    0.4f)),
        new(Tanks.Test_Tank, Gun,   2,   new(2,    3,      3,   3,    0.4f)),
    ];

    public int Tier => Vehicle.Tier;
    public TankNation Nation => Vehicle.Nation;

    /// <summary>The tier as a fraction: 0 for tier 1, 1 for tier 10.</summary>
    public float TierFraction => (Tier - 1) / 9f;

    /// <summary>Returns the weapons of a vehicle. Elite vehicles have those of the model they are based on.</summary>
    public static Armament GetArmament(Tank vehicle) =>
        FindArmament(vehicle) ?? throw new ArgumentException($"There is no row for the weapons of {vehicle.Name}.");

    internal static Armament? FindArmament(Tank vehicle) => _armaments.FirstOrDefault(row => row.Vehicle.Id == vehicle.ModelId);

    /// <summary>Returns the accuracy of the cannon. The reticle stretches while the vehicle moves or aims.</summary>
    public StretchingReticleSettings GetReticleSettings()
    {
        const float topTierSpreadFactor = 0.75f; // cannons of higher tiers are more accurate
        var (restingSize, speed, firstTierSpread) = Nation switch
        {
            TankNation.Russia => (32, 0.5f, 0.3f),
            TankNation.Germany => (28, 0.42f, 0.25f),
            _ => (36, 0.62f, 0.34f),
        };
        return new()
        {
            MinStretchingReticleSize = restingSize,
            MinStretchingReticleSizeOnEnemy = restingSize * 0.375f,
            MaxStretchingReticleSizeOnEnemy = restingSize * 0.75f,
            StretchingReticleSpeed = speed,
            ShellDispersion = firstTierSpread * float.Lerp(1, topTierSpreadFactor, TierFraction),
        };
    }
}
