namespace Fenwaith.Game;

/// <summary>Every weapon of the game: a cannon and a rocket launcher for each vehicle, in the order in which lists show them.</summary>
/// <remarks>
/// Ids stand in players' profiles: never change or reuse one. They are the vehicle's, followed by 01 for its cannon or 02 for its
/// launcher. Accuracy is the scatter, so a smaller number is better.
/// </remarks>
public static class Weapons
{
    //                                                               id       name                    shots a minute lower damage  upper damage   accuracy
    public static readonly WeaponParameters MosquitoCannon     = new(1010101, "MOSQUITO CANNON",      new(200, 300), new(6, 16),   new(10, 20),   new(100, 50));
    public static readonly WeaponParameters HawkerCannon       = new(1010201, "HAWKER CANNON",        new(160, 260), new(11, 21),  new(15, 25),   new(100, 40));
    public static readonly WeaponParameters StingerCannon      = new(1010301, "STINGER CANNON",       new(150, 250), new(12, 22),  new(19, 24),   new(100, 40));
    public static readonly WeaponParameters GremlinCannon      = new(1010401, "GREMLIN CANNON",       new(200, 300), new(15, 25),  new(23, 32),   new(100, 40));
    public static readonly WeaponParameters GadflyCannon       = new(1010501, "GADFLY CANNON",        new(140, 240), new(28, 44),  new(36, 50),   new(100, 40));
    public static readonly WeaponParameters HornetCannon       = new(1010601, "HORNET CANNON",        new(100, 150), new(55, 70),  new(69, 103),  new(100, 40));
    public static readonly WeaponParameters GeckoCannon        = new(1010701, "GECKO CANNON",         new(120, 180), new(46, 81),  new(78, 96),   new(100, 40));
    public static readonly WeaponParameters FireflyCannon      = new(1010801, "FIREFLY CANNON",       new(140, 200), new(48, 83),  new(82, 105),  new(100, 40));
    public static readonly WeaponParameters RapierCannon       = new(1010901, "RAPIER CANNON",        new(100, 150), new(50, 69),  new(67, 95),   new(100, 40));
    public static readonly WeaponParameters TritonCannon       = new(1011001, "TRITON CANNON",        new(100, 180), new(48, 84),  new(70, 80),   new(100, 40));
    public static readonly WeaponParameters ReaperCannon       = new(1020101, "REAPER CANNON",        new(190, 290), new(7, 16),   new(11, 20),   new(100, 50));
    public static readonly WeaponParameters HunterCannon       = new(1020201, "HUNTER CANNON",        new(150, 250), new(11, 21),  new(14, 25),   new(100, 40));
    public static readonly WeaponParameters InfernoCannon      = new(1020301, "INFERNO CANNON",       new(190, 290), new(10, 16),  new(15, 20),   new(100, 40));
    public static readonly WeaponParameters ShadowCannon       = new(1020401, "SHADOW CANNON",        new(160, 260), new(20, 32),  new(28, 36),   new(100, 40));
    public static readonly WeaponParameters RavenCannon        = new(1020501, "RAVEN CANNON",         new(120, 220), new(37, 47),  new(42, 52),   new(100, 40));
    public static readonly WeaponParameters ZephyrCannon       = new(1020601, "ZEPHYR CANNON",        new(180, 280), new(30, 40),  new(40, 52),   new(100, 40));
    public static readonly WeaponParameters SethCannon         = new(1020701, "SETH CANNON",          new(150, 250), new(46, 56),  new(53, 72),   new(100, 40));
    public static readonly WeaponParameters TridentCannon      = new(1020801, "TRIDENT CANNON",       new(160, 220), new(53, 62),  new(62, 108),  new(100, 40));
    public static readonly WeaponParameters DracoCannon        = new(1020901, "DRACO CANNON",         new(120, 170), new(76, 106), new(104, 159), new(100, 40));
    public static readonly WeaponParameters LucipherCannon     = new(1021001, "LUCIPHER CANNON",      new(140, 190), new(78, 111), new(110, 174), new(100, 40));
    public static readonly WeaponParameters BerthaCannon       = new(1030101, "BERTHA CANNON",        new(210, 310), new(6, 15),   new(9, 20),    new(100, 50));
    public static readonly WeaponParameters FatMaryCannon      = new(1030201, "FAT MARY CANNON",      new(170, 270), new(9, 19),   new(14, 22),   new(100, 40));
    public static readonly WeaponParameters EdnaCannon         = new(1030301, "EDNA CANNON",          new(160, 260), new(12, 21),  new(19, 23),   new(100, 40));
    public static readonly WeaponParameters LillyCannon        = new(1030401, "LILLY CANNON",         new(220, 320), new(13, 24),  new(21, 31),   new(100, 40));
    public static readonly WeaponParameters MarlinCannon       = new(1030501, "MARLIN CANNON",        new(180, 280), new(23, 33),  new(33, 41),   new(100, 40));
    public static readonly WeaponParameters GremlinELITECannon = new(1019401, "GREMLIN ELITE CANNON", new(200, 300), new(17, 28),  new(25, 36),   new(100, 40));
    public static readonly WeaponParameters RavenELITECannon   = new(1029501, "RAVEN ELITE CANNON",   new(140, 240), new(31, 48),  new(40, 55),   new(100, 40));
    public static readonly WeaponParameters FireflyELITECannon = new(1019801, "FIREFLY ELITE CANNON", new(140, 200), new(53, 91),  new(90, 116),  new(100, 40));
    public static readonly WeaponParameters RapierELITECannon  = new(1019901, "RAPIER ELITE CANNON",  new(100, 150), new(55, 76),  new(74, 104),  new(100, 40));

    //                                                               id       lower damage   upper damage   reload s     rockets
    public static readonly WeaponParameters MosquitoRocket     = new(1010102, new(20, 32),   new(28, 36),   new(13, 8),  new(15, 30));
    public static readonly WeaponParameters HawkerRocket       = new(1010202, new(30, 40),   new(40, 50),   new(14, 9),  new(15, 30));
    public static readonly WeaponParameters StingerRocket      = new(1010302, new(40, 60),   new(60, 78),   new(16, 11), new(15, 30));
    public static readonly WeaponParameters GremlinRocket      = new(1010402, new(58, 78),   new(84, 104),  new(17, 12), new(12, 24));
    public static readonly WeaponParameters GadflyRocket       = new(1010502, new(86, 104),  new(112, 162), new(19, 14), new(12, 24));
    public static readonly WeaponParameters HornetRocket       = new(1010602, new(108, 142), new(161, 206), new(20, 15), new(12, 24));
    public static readonly WeaponParameters GeckoRocket        = new(1010702, new(140, 190), new(190, 336), new(22, 18), new(9, 18));
    public static readonly WeaponParameters FireflyRocket      = new(1010802, new(160, 255), new(240, 405), new(23, 19), new(9, 18));
    public static readonly WeaponParameters RapierRocket       = new(1010902, new(170, 285), new(280, 517), new(23, 19), new(9, 18));
    public static readonly WeaponParameters TritonRocket       = new(1011002, new(179, 363), new(355, 565), new(23, 19), new(9, 18));
    public static readonly WeaponParameters ReaperRocket       = new(1020102, new(18, 30),   new(26, 31),   new(12, 7),  new(15, 30));
    public static readonly WeaponParameters HunterRocket       = new(1020202, new(28, 37),   new(36, 44),   new(13, 8),  new(15, 30));
    public static readonly WeaponParameters InfernoRocket      = new(1020302, new(38, 56),   new(56, 72),   new(15, 10), new(15, 30));
    public static readonly WeaponParameters ShadowRocket       = new(1020402, new(55, 74),   new(79, 97),   new(16, 11), new(12, 24));
    public static readonly WeaponParameters RavenRocket        = new(1020502, new(80, 100),  new(105, 150), new(18, 13), new(12, 24));
    public static readonly WeaponParameters ZephyrRocket       = new(1020602, new(110, 130), new(165, 180), new(19, 14), new(12, 24));
    public static readonly WeaponParameters SethRocket         = new(1020702, new(135, 185), new(198, 299), new(21, 17), new(9, 18));
    public static readonly WeaponParameters TridentRocket      = new(1020802, new(150, 250), new(250, 380), new(22, 18), new(9, 18));
    public static readonly WeaponParameters DracoRocket        = new(1020902, new(180, 255), new(250, 505), new(22, 18), new(9, 18));
    public static readonly WeaponParameters LucipherRocket     = new(1021002, new(150, 250), new(250, 380), new(22, 18), new(9, 18));
    public static readonly WeaponParameters BerthaRocket       = new(1030102, new(22, 34),   new(30, 42),   new(14, 9),  new(15, 30));
    public static readonly WeaponParameters FatMaryRocket      = new(1030202, new(31, 44),   new(44, 56),   new(15, 10), new(15, 30));
    public static readonly WeaponParameters EdnaRocket         = new(1030302, new(43, 63),   new(66, 86),   new(17, 12), new(15, 30));
    public static readonly WeaponParameters LillyRocket        = new(1030402, new(62, 82),   new(90, 114),  new(18, 13), new(12, 24));
    public static readonly WeaponParameters MarlinRocket       = new(1030502, new(88, 112),  new(120, 172), new(20, 15), new(12, 24));
    public static readonly WeaponParameters GremlinELITERocket = new(1019402, new(58, 78),   new(84, 104),  new(17, 12), new(12, 24));
    public static readonly WeaponParameters RavenELITERocket   = new(1029502, new(80, 100),  new(105, 150), new(18, 13), new(12, 24));
    public static readonly WeaponParameters FireflyELITERocket = new(1019802, new(160, 255), new(260, 405), new(23, 19), new(9, 18));
    public static readonly WeaponParameters RapierELITERocket  = new(1019902, new(170, 285), new(280, 517), new(23, 19), new(9, 18));

    /// <summary>For trying things out; no player can buy it.</summary>
    public static readonly WeaponParameters Test_Weapon = WeaponParameters.ForTests();

    public static readonly ImmutableArray<WeaponParameters> All =
    [
        MosquitoCannon, MosquitoRocket,
        HawkerCannon, HawkerRocket,
        StingerCannon, StingerRocket,
        GremlinCannon, GremlinRocket,
        GadflyCannon, GadflyRocket,
        HornetCannon, HornetRocket,
        GeckoCannon, GeckoRocket,
        FireflyCannon, FireflyRocket,
        RapierCannon, RapierRocket,
        TritonCannon, TritonRocket,
        ReaperCannon, ReaperRocket,
        HunterCannon, HunterRocket,
        InfernoCannon, InfernoRocket,
        ShadowCannon, ShadowRocket,
        RavenCannon, RavenRocket,
        ZephyrCannon, ZephyrRocket,
        SethCannon, SethRocket,
        TridentCannon, TridentRocket,
        DracoCannon, DracoRocket,
        LucipherCannon, LucipherRocket,
        BerthaCannon, BerthaRocket,
        FatMaryCannon, FatMaryRocket,
        EdnaCannon, EdnaRocket,
        LillyCannon, LillyRocket,
        MarlinCannon, MarlinRocket,
        GremlinELITECannon, GremlinELITERocket,
        RavenELITECannon, RavenELITERocket,
        FireflyELITECannon, FireflyELITERocket,
        RapierELITECannon, RapierELITERocket,
        Test_Weapon,
    ];
}
