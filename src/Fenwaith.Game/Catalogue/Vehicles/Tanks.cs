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

    // Columns:                                    id     name             model            kind     hit points    km/h      reverse km/h turret s view metres zoom      fire %
    public static readonly Tank Mosquito     = new(10101, "MOSQUITO",      "Mosquito",      Tracked, (690, 900),   (52, 63), (41, 52),    (6, 4),  (270, 300), (10, 50), (50, 10));
    public static readonly Tank Hawker       = new(10102, "HAWKER",        "Hawker",        Wheeled, (830, 1075),  (50, 61), (39, 50),    (6, 4),  (275, 305), (11, 51), (50, 10));
    public static readonly Tank Stinger      = new(10103, "STINGER",       "Stinger",       Riding,  (1080, 1405), (48, 59), (37, 48),    (7, 5),  (277, 307), (11, 51), (50, 10));
    public static readonly Tank Gremlin      = new(10104, "GREMLIN",       "Gremlin",       Walking, (1465, 1900), (55, 68), (42, 55),    (8, 6),  (285, 315), (12, 52), (70, 30));
    public static readonly Tank GremlinELITE = new(10194, "ELITE GREMLIN", "Gremlin_ELITE", Walking, (1610, 2095), (55, 68), (42, 55),    (8, 6),  (285, 310), (12, 52), (70, 30));
    public static readonly Tank Gadfly       = new(10105, "GADFLY",        "Gadfly",        Flying,  (1830, 2380), (55, 68), (42, 55),    (8, 6),  (290, 320), (12, 52), (70, 30));
    public static readonly Tank Hornet       = new(10106, "HORNET",        "Hornet",        Rolling, (2285, 2970), (53, 66), (40, 53),    (8, 6),  (295, 325), (12, 52), (70, 30));
    public static readonly Tank Gecko        = new(10107, "GECKO",         "Gecko",         Wheeled, (3720, 4835), (60, 74), (46, 60),    (9, 7),  (300, 330), (12, 52), (70, 30));
    public static readonly Tank Firefly      = new(10108, "FIREFLY",       "Firefly",       Flying,  (4650, 6045), (59, 73), (45, 59),    (10, 8), (300, 330), (12, 52), (70, 30));
    public static readonly Tank FireflyELITE = new(10198, "ELITE FIREFLY", "Firefly_ELITE", Flying,  (5105, 6640), (59, 73), (45, 59),    (10, 8), (300, 330), (12, 52), (70, 30));
    public static readonly Tank Rapier       = new(10109, "RAPIER",        "Rapier",        Tracked, (5805, 7540), (59, 73), (45, 59),    (10, 8), (295, 325), (12, 52), (70, 30));
    public static readonly Tank RapierELITE  = new(10199, "ELITE RAPIER",  "Rapier_ELITE",  Tracked, (6375, 8300), (59, 73), (45, 59),    (10, 8), (295, 325), (12, 52), (70, 30));
    public static readonly Tank Triton       = new(10110, "TRITON",        "Triton",        Walking, (7255, 9435), (57, 71), (43, 57),    (11, 9), (290, 320), (12, 60), (70, 30));
    public static readonly Tank Reaper       = new(10201, "REAPER",        "Reaper",        Tracked, (700, 910),   (51, 62), (40, 51),    (6, 4),  (275, 305), (10, 50), (50, 10));
    public static readonly Tank Hunter       = new(10202, "HUNTER",        "Hunter",        Wheeled, (840, 1095),  (48, 59), (37, 48),    (6, 4),  (280, 310), (11, 51), (50, 10));
    public static readonly Tank Inferno      = new(10203, "INFERNO",       "Inferno",       Rolling, (1090, 1415), (47, 58), (36, 47),    (7, 5),  (282, 312), (11, 51), (50, 10));
    public static readonly Tank Shadow       = new(10204, "SHADOW",        "Shadow",        Riding,  (1475, 1925), (52, 65), (39, 52),    (8, 6),  (290, 320), (12, 52), (70, 30));
    public static readonly Tank Raven        = new(10205, "RAVEN",         "Raven",         Flying,  (1845, 2445), (55, 68), (42, 55),    (8, 6),  (295, 325), (12, 52), (70, 30));
    public static readonly Tank RavenELITE   = new(10295, "ELITE RAVEN",   "Raven_ELITE",   Flying,  (2010, 2615), (55, 68), (42, 55),    (8, 6),  (290, 320), (12, 52), (70, 30));
    public static readonly Tank Zephyr       = new(10206, "ZEPHYR",        "Zephyr",        Wheeled, (2300, 3030), (55, 68), (42, 55),    (8, 6),  (300, 330), (12, 52), (70, 30));
    public static readonly Tank Seth         = new(10207, "SETH",          "Seth",          Walking, (3760, 4980), (59, 73), (45, 59),    (9, 7),  (305, 335), (12, 52), (70, 30));
    public static readonly Tank Trident      = new(10208, "TRIDENT",       "Trident",       Tracked, (4670, 6125), (60, 74), (46, 60),    (10, 8), (305, 335), (12, 52), (70, 30));
    public static readonly Tank Draco        = new(10209, "DRACO",         "Draco",         Rolling, (5830, 7595), (60, 74), (46, 60),    (10, 8), (300, 330), (12, 52), (70, 30));
    public static readonly Tank Lucipher     = new(10210, "LUCIPHER",      "Lucipher",      Flying,  (7290, 9485), (60, 74), (46, 60),    (11, 9), (295, 325), (12, 52), (70, 30));
    public static readonly Tank Bertha       = new(10301, "BERTHA",        "Bertha",        Tracked, (700, 905),   (50, 61), (39, 50),    (6, 4),  (272, 302), (10, 50), (50, 10));
    public static readonly Tank FatMary      = new(10302, "FAT MARY",      "FatMary",       Wheeled, (835, 1085),  (47, 58), (36, 47),    (6, 4),  (277, 308), (10, 50), (50, 10));
    public static readonly Tank Edna         = new(10303, "EDNA",          "Edna",          Riding,  (1085, 1410), (46, 57), (35, 46),    (7, 5),  (279, 309), (11, 51), (50, 10));
    public static readonly Tank Lilly        = new(10304, "LILLY",         "Lilly",         Walking, (1470, 1910), (52, 65), (39, 52),    (8, 6),  (287, 317), (12, 52), (70, 30));
    public static readonly Tank Marlin       = new(10305, "MARLIN",        "Marlin",        Flying,  (1840, 2405), (53, 66), (40, 53),    (8, 6),  (293, 323), (12, 52), (70, 30));

    /// <summary>A vehicle for testing, which players can't buy. It has no armour and can't catch fire.</summary>
    public static readonly Tank Test_Tank = new(TestTankId, "Test Tank", "Test", Tracked,
        hitPoints: new(190, 240), speed: new(37, 45), reverseSpeed: new(15, 20), turretTurnSeconds: new(13, 11), viewRange: new(300, 330),
        zoom: default, fireChance: default, armour: default(UpgradeRange), ricochetChance: default(UpgradeRange));

    public static readonly ImmutableArray<Tank> All = CatalogueTable.GetRows<Tank>(typeof(Tanks)); // has to follow the last row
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

    // For IDs from other players. An unknown vehicle has the name "NA", tier 0 and no icon.
    public static string GetName(int id) => Find(id)?.Name ?? "NA";
    public static int GetTier(int id) => Find(id)?.Tier ?? 0;
    public static int GetLeague(int id) => Tank.GetLeague(GetTier(id));
    public static string GetIconPath(int id) => Find(id)?.TemplateIconPath ?? "";
    public static int FindIdByTemplateName(string name) => All.FirstOrDefault(tank => tank.TemplateName == name)?.Id ?? 0;
}
