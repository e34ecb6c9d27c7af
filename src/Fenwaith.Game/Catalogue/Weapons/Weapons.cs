namespace Fenwaith.Game;

/// <summary>All weapons of the game, in the order of the lists on the screen. Each vehicle has a cannon and a rocket launcher.</summary>
/// <remarks>Their IDs, which profiles store, are the vehicle's ID and 01 for the cannon or 02 for the rocket launcher.</remarks>
public static class Weapons
{
    /// <summary>A weapon for testing, which players can't buy.</summary>
    public static readonly WeaponParameters Test_Weapon = CreateTestWeapon();

    // Each pair of numbers is the value without upgrades and the value with all upgrades.
    public static readonly ImmutableArray<WeaponParameters> All =
    [
        //                         CANNON                              ROCKET LAUNCHER
        // vehicle                 shots/minute min damage max damage  min damage  max damage  reload s  rockets
        .. Arm(Tanks.Mosquito,     (200, 300),  (6, 16),   (10, 20),   (20, 32),   (28, 36),   (13, 8),  (15, 30)),
        .. Arm(Tanks.Hawker,       (160, 260),  (11, 21),  (15, 25),   (30, 40),   (40, 50),   (14, 9),  (15, 30)),
        .. Arm(Tanks.Stinger,      (150, 250),  (12, 22),  (19, 24),   (40, 60),   (60, 78),   (16, 11), (15, 30)),
        .. Arm(Tanks.Gremlin,      (200, 300),  (15, 25),  (23, 32),   (58, 78),   (84, 104),  (17, 12), (12, 24)),
        .. Arm(Tanks.Gadfly,       (140, 240),  (28, 44),  (36, 50),   (86, 104),  (112, 162), (19, 14), (12, 24)),
        .. Arm(Tanks.Hornet,       (100, 150),  (55, 70),  (69, 103),  (108, 142), (161, 206), (20, 15), (12, 24)),
        .. Arm(Tanks.Gecko,        (120, 180),  (46, 81),  (78, 96),   (140, 190), (190, 336), (22, 18), (9, 18)),
        .. Arm(Tanks.Firefly,      (140, 200),  (48, 83),  (82, 105),  (160, 255), (240, 405), (23, 19), (9, 18)),
        .. Arm(Tanks.Rapier,       (100, 150),  (50, 69),  (67, 95),   (170, 285), (280, 517), (23, 19), (9, 18)),
        .. Arm(Tanks.Triton,       (100, 180),  (48, 84),  (70, 80),   (179, 363), (355, 565), (23, 19), (9, 18)),
        .. Arm(Tanks.Reaper,       (190, 290),  (7, 16),   (11, 20),   (18, 30),   (26, 31),   (12, 7),  (15, 30)),
        .. Arm(Tanks.Hunter,       (150, 250),  (11, 21),  (14, 25),   (28, 37),   (36, 44),   (13, 8),  (15, 30)),
        .. Arm(Tanks.Inferno,      (190, 290),  (10, 16),  (15, 20),   (38, 56),   (56, 72),   (15, 10), (15, 30)),
        .. Arm(Tanks.Shadow,       (160, 260),  (20, 32),  (28, 36),   (55, 74),   (79, 97),   (16, 11), (12, 24)),
        .. Arm(Tanks.Raven,        (120, 220),  (37, 47),  (42, 52),   (80, 100),  (105, 150), (18, 13), (12, 24)),
        .. Arm(Tanks.Zephyr,       (180, 280),  (30, 40),  (40, 52),   (110, 130), (165, 180), (19, 14), (12, 24)),
        .. Arm(Tanks.Seth,         (150, 250),  (46, 56),  (53, 72),   (135, 185), (198, 299), (21, 17), (9, 18)),
        .. Arm(Tanks.Trident,      (160, 220),  (53, 62),  (62, 108),  (150, 250), (250, 380), (22, 18), (9, 18)),
        .. Arm(Tanks.Draco,        (120, 170),  (76, 106), (104, 159), (180, 255), (250, 505), (22, 18), (9, 18)),
        .. Arm(Tanks.Lucipher,     (140, 190),  (78, 111), (110, 174), (150, 250), (250, 380), (22, 18), (9, 18)),
        .. Arm(Tanks.Bertha,       (210, 310),  (6, 15),   (9, 20),    (22, 34),   (30, 42),   (14, 9),  (15, 30)),
        .. Arm(Tanks.FatMary,      (170, 270),  (9, 19),   (14, 22),   (31, 44),   (44, 56),   (15, 10), (15, 30)),
        .. Arm(Tanks.Edna,         (160, 260),  (12, 21),  (19, 23),   (43, 63),   (66, 86),   (17, 12), (15, 30)),
        .. Arm(Tanks.Lilly,        (220, 320),  (13, 24),  (21, 31),   (62, 82),   (90, 114),  (18, 13), (12, 24)),
        .. Arm(Tanks.Marlin,       (180, 280),  (23, 33),  (33, 41),   (88, 112),  (120, 172), (20, 15), (12, 24)),
        .. Arm(Tanks.GremlinELITE, (200, 300),  (17, 28),  (25, 36),   (58, 78),   (84, 104),  (17, 12), (12, 24)),
        .. Arm(Tanks.RavenELITE,   (140, 240),  (31, 48),  (40, 55),   (80, 100),  (105, 150), (18, 13), (12, 24)),
        .. Arm(Tanks.FireflyELITE, (140, 200),  (53, 91),  (90, 116),  (160, 255), (260, 405), (23, 19), (9, 18)),
        .. Arm(Tanks.RapierELITE,  (100, 150),  (55, 76),  (74, 104),  (170, 285), (280, 517), (23, 19), (9, 18)),
        Test_Weapon,
    ];

    private static readonly Dictionary<int, WeaponParameters> _weaponsById = All.ToDictionary(static weapon => weapon.Id);

    public static WeaponParameters? Find(int id) => _weaponsById.GetValueOrDefault(id);

    /// <summary>Returns the weapon with this ID. For an unknown ID, returns the cannon that every player starts with.</summary>
    public static WeaponParameters Get(int id) => Find(id) ?? _weaponsById[Tanks.Mosquito.DefaultCannonId];

    // For IDs from other players, which may be unknown
    public static string GetName(int id) => Find(id)?.Name ?? "NA";
    public static int GetTier(int id) => Find(id)?.Tier ?? 0;
    public static string GetIconPath(int id) => Find(id)?.TemplateIconPath ?? "";

    public static List<int> GetCannonIdsOfLeague(int league) => GetCannonIds(cannon => cannon.League == league);
    public static List<int> GetCannonIdsOfTier(int tier) => GetCannonIds(cannon => cannon.Tier == tier);

    private static List<int> GetCannonIds(Func<WeaponParameters, bool> condition) =>
        [.. All.Where(static weapon => !weapon.IsRocket).Where(condition).Select(static weapon => weapon.Id)];

    /// <summary>Creates the two weapons of a vehicle. Their spread, the size of the area that the shells hit, isn't in the table.</summary>
    private static WeaponParameters[] Arm(Tank vehicle,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage,
        UpgradeRange minRocketDamage, UpgradeRange maxRocketDamage, UpgradeRange reloadSeconds, UpgradeRange rocketCount)
    {
        var cannonName = vehicle.IsElite ? Tanks.Get(vehicle.ModelId).Name + " ELITE CANNON" : vehicle.Name + " CANNON";
        UpgradeRange cannonSpread = vehicle.Tier == 1 ? (100, 50) : (100, 40);
        var cannon = new WeaponParameters(vehicle, isRocket: false, cannonName, shotsPerMinute, minDamage, maxDamage, cannonSpread)
        {
            TemplatePath = GetCannonPath(vehicle),
        };
        // Rocket launchers are part of the vehicle's model.
        var rocketLauncher = new WeaponParameters(vehicle, isRocket: true, vehicle.Name + " ROCKET",
            shotsPerMinute: (18, 23), minRocketDamage, maxRocketDamage, spread: (100, 40), reloadSeconds, rocketCount);
        return [cannon, rocketLauncher];
    }

    private static string GetCannonPath(Tank vehicle)
    {
        var modelName = string.Create(CultureInfo.InvariantCulture, $"w0{vehicle.Id}");
        return $"WEAPONS/{modelName}/{modelName}";
    }

    private static WeaponParameters CreateTestWeapon()
    {
        var weapon = new WeaponParameters(Tanks.Test_Tank, isRocket: false, "Test Weapon",
            shotsPerMinute: (20, 22), minDamage: (15, 25), maxDamage: (35, 45), spread: (10, 20))
        {
            TemplatePath = GetCannonPath(Tanks.Mosquito),
            Tier = 99,
        };
        weapon.SetSettings(
            weapon.StartSettings with { SentMaxDamage = 10, SentFireRate = 10 },
            weapon.MaxSettings with { SentMaxDamage = 20, SentFireRate = 20 });
        return weapon;
    }
}
