namespace Fenwaith.Net;

/// <summary>The profile's keys for one cannon or launcher.</summary>
public static class WeaponKeys
{
    public static string IsOwned(int id) => Key($"{id}wuiwP");
    public static string Level(int id, int number) => Key($"{id}wu{number}");
    public static string Parts(int id, int number) => Key($"{id}wuuPm_k{number}");
    public static string LastLevel(int id, int number) => Key($"{id}wuluP_k{number}");
    public static string EndTime(int id, int number) => Key($"{id}wult_k{number}");
    public static string Battles(int id) => Key($"wstat{id}");
    public static string Boosters(int id) => Key($"tbsW{id}");

    private static string Key(FormattableString key) => FormattableString.Invariant(key);
}
