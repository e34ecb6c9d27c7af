namespace Fenwaith.Game;

/// <summary>All weapons of the game, in the order of the lists on the screen. Each vehicle has a cannon and a rocket launcher.</summary>
/// <remarks>
/// IDs are stored in players' profiles. They consist of the vehicle's ID, followed by 01 for its cannon or 02 for its rocket launcher. Each
/// pair of numbers is the value without upgrades and the value with all upgrades. The spread is the size of the area that the shells hit.
/// </remarks>
public static class Weapons
{
    // Columns:                                                         vehicle              name                    shots/minute   lower damage  upper damage   spread
    public static readonly WeaponParameters MosquitoCannon     = Cannon(Tanks.Mosquito,     "MOSQUITO CANNON",      new(200, 300), new(6, 16),   new(10, 20),   new(100, 50));
    public static readonly WeaponParameters HawkerCannon       = Cannon(Tanks.Hawker,       "HAWKER CANNON",        new(160, 260), new(11, 21),  new(15, 25),   new(100, 40));
    public static readonly WeaponParameters StingerCannon      = Cannon(Tanks.Stinger,      "STINGER CANNON",       new(150, 250), new(12, 22),  new(19, 24),   new(100, 40));
    public static readonly WeaponParameters GremlinCannon      = Cannon(Tanks.Gremlin,      "GREMLIN CANNON",       new(200, 300), new(15, 25),  new(23, 32),   new(100, 40));
    public static readonly WeaponParameters GadflyCannon       = Cannon(Tanks.Gadfly,       "GADFLY CANNON",        new(140, 240), new(28, 44),  new(36, 50),   new(100, 40));
    public static readonly WeaponParameters HornetCannon       = Cannon(Tanks.Hornet,       "HORNET CANNON",        new(100, 150), new(55, 70),  new(69, 103),  new(100, 40));
    public static readonly WeaponParameters GeckoCannon        = Cannon(Tanks.Gecko,        "GECKO CANNON",         new(120, 180), new(46, 81),  new(78, 96),   new(100, 40));
    public static readonly WeaponParameters FireflyCannon      = Cannon(Tanks.Firefly,      "FIREFLY CANNON",       new(140, 200), new(48, 83),  new(82, 105),  new(100, 40));
    public static readonly WeaponParameters RapierCannon       = Cannon(Tanks.Rapier,       "RAPIER CANNON",        new(100, 150), new(50, 69),  new(67, 95),   new(100, 40));
    public static readonly WeaponParameters TritonCannon       = Cannon(Tanks.Triton,       "TRITON CANNON",        new(100, 180), new(48, 84),  new(70, 80),   new(100, 40));
    public static readonly WeaponParameters ReaperCannon       = Cannon(Tanks.Reaper,       "REAPER CANNON",        new(190, 290), new(7, 16),   new(11, 20),   new(100, 50));
    public static readonly WeaponParameters HunterCannon       = Cannon(Tanks.Hunter,       "HUNTER CANNON",        new(150, 250), new(11, 21),  new(14, 25),   new(100, 40));
    public static readonly WeaponParameters InfernoCannon      = Cannon(Tanks.Inferno,      "INFERNO CANNON",       new(190, 290), new(10, 16),  new(15, 20),   new(100, 40));
    public static readonly WeaponParameters ShadowCannon       = Cannon(Tanks.Shadow,       "SHADOW CANNON",        new(160, 260), new(20, 32),  new(28, 36),   new(100, 40));
    public static readonly WeaponParameters RavenCannon        = Cannon(Tanks.Raven,        "RAVEN CANNON",         new(120, 220), new(37, 47),  new(42, 52),   new(100, 40));
    public static readonly WeaponParameters ZephyrCannon       = Cannon(Tanks.Zephyr,       "ZEPHYR CANNON",        new(180, 280), new(30, 40),  new(40, 52),   new(100, 40));
    public static readonly WeaponParameters SethCannon         = Cannon(Tanks.Seth,         "SETH CANNON",          new(150, 250), new(46, 56),  new(53, 72),   new(100, 40));
    public static readonly WeaponParameters TridentCannon      = Cannon(Tanks.Trident,      "TRIDENT CANNON",       new(160, 220), new(53, 62),  new(62, 108),  new(100, 40));
    public static readonly WeaponParameters DracoCannon        = Cannon(Tanks.Draco,        "DRACO CANNON",         new(120, 170), new(76, 106), new(104, 159), new(100, 40));
    public static readonly WeaponParameters LucipherCannon     = Cannon(Tanks.Lucipher,     "LUCIPHER CANNON",      new(140, 190), new(78, 111), new(110, 174), new(100, 40));
    public static readonly WeaponParameters BerthaCannon       = Cannon(Tanks.Bertha,       "BERTHA CANNON",        new(210, 310), new(6, 15),   new(9, 20),    new(100, 50));
    public static readonly WeaponParameters FatMaryCannon      = Cannon(Tanks.FatMary,      "FAT MARY CANNON",      new(170, 270), new(9, 19),   new(14, 22),   new(100, 40));
    public static readonly WeaponParameters EdnaCannon         = Cannon(Tanks.Edna,         "EDNA CANNON",          new(160, 260), new(12, 21),  new(19, 23),   new(100, 40));
    public static readonly WeaponParameters LillyCannon        = Cannon(Tanks.Lilly,        "LILLY CANNON",         new(220, 320), new(13, 24),  new(21, 31),   new(100, 40));
    public static readonly WeaponParameters MarlinCannon       = Cannon(Tanks.Marlin,       "MARLIN CANNON",        new(180, 280), new(23, 33),  new(33, 41),   new(100, 40));
    public static readonly WeaponParameters GremlinELITECannon = Cannon(Tanks.GremlinELITE, "GREMLIN ELITE CANNON", new(200, 300), new(17, 28),  new(25, 36),   new(100, 40));
    public static readonly WeaponParameters RavenELITECannon   = Cannon(Tanks.RavenELITE,   "RAVEN ELITE CANNON",   new(140, 240), new(31, 48),  new(40, 55),   new(100, 40));
    public static readonly WeaponParameters FireflyELITECannon = Cannon(Tanks.FireflyELITE, "FIREFLY ELITE CANNON", new(140, 200), new(53, 91),  new(90, 116),  new(100, 40));
    public static readonly WeaponParameters RapierELITECannon  = Cannon(Tanks.RapierELITE,  "RAPIER ELITE CANNON",  new(100, 150), new(55, 76),  new(74, 104),  new(100, 40));

    // Columns:                                                         vehicle              lower damage   upper damage   reload s     rockets
    public static readonly WeaponParameters MosquitoRocket     = Rocket(Tanks.Mosquito,     new(20, 32),   new(28, 36),   new(13, 8),  new(15, 30));
    public static readonly WeaponParameters HawkerRocket       = Rocket(Tanks.Hawker,       new(30, 40),   new(40, 50),   new(14, 9),  new(15, 30));
    public static readonly WeaponParameters StingerRocket      = Rocket(Tanks.Stinger,      new(40, 60),   new(60, 78),   new(16, 11), new(15, 30));
    public static readonly WeaponParameters GremlinRocket      = Rocket(Tanks.Gremlin,      new(58, 78),   new(84, 104),  new(17, 12), new(12, 24));
    public static readonly WeaponParameters GadflyRocket       = Rocket(Tanks.Gadfly,       new(86, 104),  new(112, 162), new(19, 14), new(12, 24));
    public static readonly WeaponParameters HornetRocket       = Rocket(Tanks.Hornet,       new(108, 142), new(161, 206), new(20, 15), new(12, 24));
    public static readonly WeaponParameters GeckoRocket        = Rocket(Tanks.Gecko,        new(140, 190), new(190, 336), new(22, 18), new(9, 18));
    public static readonly WeaponParameters FireflyRocket      = Rocket(Tanks.Firefly,      new(160, 255), new(240, 405), new(23, 19), new(9, 18));
    public static readonly WeaponParameters RapierRocket       = Rocket(Tanks.Rapier,       new(170, 285), new(280, 517), new(23, 19), new(9, 18));
    public static readonly WeaponParameters TritonRocket       = Rocket(Tanks.Triton,       new(179, 363), new(355, 565), new(23, 19), new(9, 18));
    public static readonly WeaponParameters ReaperRocket       = Rocket(Tanks.Reaper,       new(18, 30),   new(26, 31),   new(12, 7),  new(15, 30));
    public static readonly WeaponParameters HunterRocket       = Rocket(Tanks.Hunter,       new(28, 37),   new(36, 44),   new(13, 8),  new(15, 30));
    public static readonly WeaponParameters InfernoRocket      = Rocket(Tanks.Inferno,      new(38, 56),   new(56, 72),   new(15, 10), new(15, 30));
    public static readonly WeaponParameters ShadowRocket       = Rocket(Tanks.Shadow,       new(55, 74),   new(79, 97),   new(16, 11), new(12, 24));
    public static readonly WeaponParameters RavenRocket        = Rocket(Tanks.Raven,        new(80, 100),  new(105, 150), new(18, 13), new(12, 24));
    public static readonly WeaponParameters ZephyrRocket       = Rocket(Tanks.Zephyr,       new(110, 130), new(165, 180), new(19, 14), new(12, 24));
    public static readonly WeaponParameters SethRocket         = Rocket(Tanks.Seth,         new(135, 185), new(198, 299), new(21, 17), new(9, 18));
    public static readonly WeaponParameters TridentRocket      = Rocket(Tanks.Trident,      new(150, 250), new(250, 380), new(22, 18), new(9, 18));
    public static readonly WeaponParameters DracoRocket        = Rocket(Tanks.Draco,        new(180, 255), new(250, 505), new(22, 18), new(9, 18));
    public static readonly WeaponParameters LucipherRocket     = Rocket(Tanks.Lucipher,     new(150, 250), new(250, 380), new(22, 18), new(9, 18));
    public static readonly WeaponParameters BerthaRocket       = Rocket(Tanks.Bertha,       new(22, 34),   new(30, 42),   new(14, 9),  new(15, 30));
    public static readonly WeaponParameters FatMaryRocket      = Rocket(Tanks.FatMary,      new(31, 44),   new(44, 56),   new(15, 10), new(15, 30));
    public static readonly WeaponParameters EdnaRocket         = Rocket(Tanks.Edna,         new(43, 63),   new(66, 86),   new(17, 12), new(15, 30));
    public static readonly WeaponParameters LillyRocket        = Rocket(Tanks.Lilly,        new(62, 82),   new(90, 114),  new(18, 13), new(12, 24));
    public static readonly WeaponParameters MarlinRocket       = Rocket(Tanks.Marlin,       new(88, 112),  new(120, 172), new(20, 15), new(12, 24));
    public static readonly WeaponParameters GremlinELITERocket = Rocket(Tanks.GremlinELITE, new(58, 78),   new(84, 104),  new(17, 12), new(12, 24));
    public static readonly WeaponParameters RavenELITERocket   = Rocket(Tanks.RavenELITE,   new(80, 100),  new(105, 150), new(18, 13), new(12, 24));
    public static readonly WeaponParameters FireflyELITERocket = Rocket(Tanks.FireflyELITE, new(160, 255), new(260, 405), new(23, 19), new(9, 18));
    public static readonly WeaponParameters RapierELITERocket  = Rocket(Tanks.RapierELITE,  new(170, 285), new(280, 517), new(23, 19), new(9, 18));

    /// <summary>A weapon for testing, which players can't buy.</summary>
    public static readonly WeaponParameters Test_Weapon = CreateTestWeapon();

    /// <summary>All rows above. Each rocket launcher follows the cannon of its vehicle.</summary>
    public static readonly ImmutableArray<WeaponParameters> All =
    [
        .. CatalogueTable.GetRows<WeaponParameters>(typeof(Weapons))
            .GroupBy(static weapon => weapon.Vehicle)
            .SelectMany(static vehicleWeapons => vehicleWeapons),
    ];

    private static readonly Dictionary<int, WeaponParameters> _weaponsById = All.ToDictionary(static weapon => weapon.Id);

    public static WeaponParameters? Find(int id) => _weaponsById.GetValueOrDefault(id);

    /// <summary>Returns the weapon with this ID. For an unknown ID, returns the cannon that every player starts with.</summary>
    public static WeaponParameters Get(int id) => Find(id) ?? MosquitoCannon;

    // For IDs from other players, which may be unknown
    public static string GetName(int id) => Find(id)?.Name ?? "NA";
    public static int GetTier(int id) => Find(id)?.Tier ?? 0;
    public static string GetIconPath(int id) => Find(id)?.TemplateIconPath ?? "";

    public static List<int> GetCannonsOfLeague(int league) => GetCannons(cannon => cannon.League == league);
    public static List<int> GetCannonsOfTier(int tier) => GetCannons(cannon => cannon.Tier == tier);

    private static List<int> GetCannons(Func<WeaponParameters, bool> condition) =>
        [.. All.Where(static weapon => !weapon.IsRocket).Where(condition).Select(static weapon => weapon.Id)];

    private static WeaponParameters Cannon(Tank vehicle, string name,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange spread)
    {
        var modelName = string.Create(CultureInfo.InvariantCulture, $"w0{vehicle.Id}");
        return new(vehicle, isRocket: false, name, shotsPerMinute, minDamage, maxDamage, spread)
        {
            TemplatePath = $"WEAPONS/{modelName}/{modelName}",
        };
    }

    /// <summary>Creates a rocket launcher. It has no model of its own, because it's part of the vehicle's model.</summary>
    private static WeaponParameters Rocket(Tank vehicle,
        UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange reloadSeconds, UpgradeRange rocketCount) =>
        new(vehicle, isRocket: true, vehicle.Name + " ROCKET",
            shotsPerMinute: new(18, 23), minDamage, maxDamage, spread: new(100, 40), reloadSeconds, rocketCount);

    private static WeaponParameters CreateTestWeapon()
    {
        UpgradeRange shotsPerMinute = new(20, 22), minDamage = new(15, 25), maxDamage = new(35, 45), spread = new(10, 20);
        var weapon = new WeaponParameters(Tanks.Test_Tank, isRocket: false, "Test Weapon", shotsPerMinute, minDamage, maxDamage, spread)
        {
            TemplatePath = MosquitoCannon.TemplatePath,
            Tier = 99,
        };
        weapon.SetSettings(
            weapon.StartSettings with { weaponDamagePerHit = 10, weaponFireRate = 10 },
            weapon.MaxSettings with { weaponDamagePerHit = 20, weaponFireRate = 20 });
        return weapon;
    }
}
