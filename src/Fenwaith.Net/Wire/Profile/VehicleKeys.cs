namespace Fenwaith.Net;

/// <summary>The profile's keys for one vehicle. The numbers of levels, parts and times are those of the game's upgrade records.</summary>
public static class VehicleKeys
{
    public static string IsOwned(int id) => Key($"{id}uiP");
    public static string Level(int id, int number) => Key($"{id}u{number}");
    public static string Parts(int id, int number) => Key($"{id}uuP_k{number}");
    public static string LastLevel(int id, int number) => Key($"{id}uluP_k{number}");
    public static string EndTime(int id, int number) => Key($"{id}utlt_k{number}");
    public static string Cannon(int id) => Key($"{id}uuPweaponP_k");
    public static string Launcher(int id) => Key($"{id}uuPweaponS_k");
    public static string Battles(int id) => Key($"tstat{id}");
    public static string Boosters(int id) => Key($"tbs{id}");

    private static string Key(FormattableString key) => FormattableString.Invariant(key);
}
