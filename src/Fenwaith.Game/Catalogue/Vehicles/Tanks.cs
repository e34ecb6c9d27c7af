namespace Fenwaith.Game;

/// <summary>All vehicles of the game, in the order of the lists on the screen. Each elite vehicle follows its original.</summary>
/// <remarks>
/// IDs are stored in players' profiles, so never change or reuse one. The third digit is the nation, and the last digit is the tier, where
/// 0 stands for 10. The digit between them is 9 for elite vehicles: 10194 is an elite vehicle of nation 1 and tier 4. Each pair of numbers
/// is the value without upgrades and the value with all upgrades. The turret's column contains the seconds for a full rotation, and the
/// last column the chance that a hit starts a fire.
/// </remarks>
public static class Tanks
{
    /// <summary>ID of the vehicle that every player owns from the start.</summary>
    public const int StarterId = 10101;
    public const int TestTankId = 99999;

    private const VehicleKind Tracked = VehicleKind.Tracked, Wheeled = VehicleKind.Wheeled, Walking = VehicleKind.Walking;
    private const VehicleKind Riding = VehicleKind.Riding, Rolling = VehicleKind.Rolling, Flying = VehicleKind.Flying;

    // Columns:                                    id     name             template                kind     hit points       km/h         reverse km/h turret s    view metres    zoom         fire %
    public static readonly Tank Mosquito     = new(10101, "MOSQUITO",      "010101_Mosquito",      Tracked, new(690, 900),   new(52, 63), new(41, 52), new(6, 4),  new(270, 300), new(10, 50), new(50, 10));
    public static readonly Tank Hawker       = new(10102, "HAWKER",        "010102_Hawker",        Wheeled, new(830, 1075),  new(50, 61), new(39, 50), new(6, 4),  new(275, 305), new(11, 51), new(50, 10));
    public static readonly Tank Stinger      = new(10103, "STINGER",       "010103_Stinger",       Riding,  new(1080, 1405), new(48, 59), new(37, 48), new(7, 5),  new(277, 307), new(11, 51), new(50, 10));
    public static readonly Tank Gremlin      = new(10104, "GREMLIN",       "010104_Gremlin",       Walking, new(1465, 1900), new(55, 68), new(42, 55), new(8, 6),  new(285, 315), new(12, 52), new(70, 30));
    public static readonly Tank GremlinELITE = new(10194, "ELITE GREMLIN", "010194_Gremlin_ELITE", Walking, new(1610, 2095), new(55, 68), new(42, 55), new(8, 6),  new(285, 310), new(12, 52), new(70, 30));
    public static readonly Tank Gadfly       = new(10105, "GADFLY",        "010105_Gadfly",        Flying,  new(1830, 2380), new(55, 68), new(42, 55), new(8, 6),  new(290, 320), new(12, 52), new(70, 30));
    public static readonly Tank Hornet       = new(10106, "HORNET",        "010106_Hornet",        Rolling, new(2285, 2970), new(53, 66), new(40, 53), new(8, 6),  new(295, 325), new(12, 52), new(70, 30));
    public static readonly Tank Gecko        = new(10107, "GECKO",         "010107_Gecko",         Wheeled, new(3720, 4835), new(60, 74), new(46, 60), new(9, 7),  new(300, 330), new(12, 52), new(70, 30));
    public static readonly Tank Firefly      = new(10108, "FIREFLY",       "010108_Firefly",       Flying,  new(4650, 6045), new(59, 73), new(45, 59), new(10, 8), new(300, 330), new(12, 52), new(70, 30));
    public static readonly Tank FireflyELITE = new(10198, "ELITE FIREFLY", "010198_Firefly_ELITE", Flying,  new(5105, 6640), new(59, 73), new(45, 59), new(10, 8), new(300, 330), new(12, 52), new(70, 30));
    public static readonly Tank Rapier       = new(10109, "RAPIER",        "010109_Rapier",        Tracked, new(5805, 7540), new(59, 73), new(45, 59), new(10, 8), new(295, 325), new(12, 52), new(70, 30));
    public static readonly Tank RapierELITE  = new(10199, "ELITE RAPIER",  "010199_Rapier_ELITE",  Tracked, new(6375, 8300), new(59, 73), new(45, 59), new(10, 8), new(295, 325), new(12, 52), new(70, 30));
    public static readonly Tank Triton       = new(10110, "TRITON",        "010110_Triton",        Walking, new(7255, 9435), new(57, 71), new(43, 57), new(11, 9), new(290, 320), new(12, 60), new(70, 30));
    public static readonly Tank Reaper       = new(10201, "REAPER",        "010201_Reaper",        Tracked, new(700, 910),   new(51, 62), new(40, 51), new(6, 4),  new(275, 305), new(10, 50), new(50, 10));
    public static readonly Tank Hunter       = new(10202, "HUNTER",        "010202_Hunter",        Wheeled, new(840, 1095),  new(48, 59), new(37, 48), new(6, 4),  new(280, 310), new(11, 51), new(50, 10));
    public static readonly Tank Inferno      = new(10203, "INFERNO",       "010203_Inferno",       Rolling, new(1090, 1415), new(47, 58), new(36, 47), new(7, 5),  new(282, 312), new(11, 51), new(50, 10));
    public static readonly Tank Shadow       = new(10204, "SHADOW",        "010204_Shadow",        Riding,  new(1475, 1925), new(52, 65), new(39, 52), new(8, 6),  new(290, 320), new(12, 52), new(70, 30));
    public static readonly Tank Raven        = new(10205, "RAVEN",         "010205_Raven",         Flying,  new(1845, 2445), new(55, 68), new(42, 55), new(8, 6),  new(295, 325), new(12, 52), new(70, 30));
    public static readonly Tank RavenELITE   = new(10295, "ELITE RAVEN",   "010295_Raven_ELITE",   Flying,  new(2010, 2615), new(55, 68), new(42, 55), new(8, 6),  new(290, 320), new(12, 52), new(70, 30));
    public static readonly Tank Zephyr       = new(10206, "ZEPHYR",        "010206_Zephyr",        Wheeled, new(2300, 3030), new(55, 68), new(42, 55), new(8, 6),  new(300, 330), new(12, 52), new(70, 30));
    public static readonly Tank Seth         = new(10207, "SETH",          "010207_Seth",          Walking, new(3760, 4980), new(59, 73), new(45, 59), new(9, 7),  new(305, 335), new(12, 52), new(70, 30));
    public static readonly Tank Trident      = new(10208, "TRIDENT",       "010208_Trident",       Tracked, new(4670, 6125), new(60, 74), new(46, 60), new(10, 8), new(305, 335), new(12, 52), new(70, 30));
    public static readonly Tank Draco        = new(10209, "DRACO",         "010209_Draco",         Rolling, new(5830, 7595), new(60, 74), new(46, 60), new(10, 8), new(300, 330), new(12, 52), new(70, 30));
    public static readonly Tank Lucipher     = new(10210, "LUCIPHER",      "010210_Lucipher",      Flying,  new(7290, 9485), new(60, 74), new(46, 60), new(11, 9), new(295, 325), new(12, 52), new(70, 30));
    public static readonly Tank Bertha       = new(10301, "BERTHA",        "010301_Bertha",        Tracked, new(700, 905),   new(50, 61), new(39, 50), new(6, 4),  new(272, 302), new(10, 50), new(50, 10));
    public static readonly Tank FatMary      = new(10302, "FAT MARY",      "010302_FatMary",       Wheeled, new(835, 1085),  new(47, 58), new(36, 47), new(6, 4),  new(277, 308), new(10, 50), new(50, 10));
    public static readonly Tank Edna         = new(10303, "EDNA",          "010303_Edna",          Riding,  new(1085, 1410), new(46, 57), new(35, 46), new(7, 5),  new(279, 309), new(11, 51), new(50, 10));
    public static readonly Tank Lilly        = new(10304, "LILLY",         "010304_Lilly",         Walking, new(1470, 1910), new(52, 65), new(39, 52), new(8, 6),  new(287, 317), new(12, 52), new(70, 30));
    public static readonly Tank Marlin       = new(10305, "MARLIN",        "010305_Marlin",        Flying,  new(1840, 2405), new(53, 66), new(40, 53), new(8, 6),  new(293, 323), new(12, 52), new(70, 30));

    /// <summary>A vehicle for testing, which players can't buy. It has no armour and can't catch fire.</summary>
    public static readonly Tank Test_Tank = new(TestTankId, "Test Tank", "099999_Test", Tracked,
        hitPoints: new(190, 240), speed: new(37, 45), reverseSpeed: new(15, 20), turretTurnSeconds: new(13, 11), viewRange: new(300, 330),
        zoom: default, fireChance: default, armour: default(UpgradeRange), ricochetChance: default(UpgradeRange));

    public static readonly ImmutableArray<Tank> All = CatalogueTable.GetRows<Tank>(typeof(Tanks));

    /// <summary>All vehicles that a player can own.</summary>
    public static readonly ImmutableArray<Tank> PlayableTanks = All.Remove(Test_Tank);

    private static readonly Dictionary<int, Tank> _tanksById = All.ToDictionary(static tank => tank.Id);

    public static Tank? Find(int id) => _tanksById.GetValueOrDefault(id);

    /// <summary>Returns the vehicle with this ID. For an unknown ID, returns the starter vehicle.</summary>
    public static Tank Get(int id)
    {
        if (Find(id) is { } tank) return tank;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Invalid tank ID:{id}"));
        return Mosquito;
    }

    // For IDs from other players, which may be unknown
    public static string GetName(int id) => Find(id)?.Name ?? "NA";
    public static int GetTier(int id) => Find(id)?.Tier ?? 0;
    public static int GetLeague(int id) => Tank.GetLeague(GetTier(id));
    public static string GetIconPath(int id) => Find(id)?.TemplateIconPath ?? "";

    /// <summary>Returns the ID of the vehicle whose model has this name, or 0.</summary>
    public static int FindIdByTemplateName(string name) => All.FirstOrDefault(tank => tank.TemplateName == name)?.Id ?? 0;
}
