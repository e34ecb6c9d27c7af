namespace Fenwaith.Net;

/// <summary>The profile's keys for one cannon or launcher.</summary>
public static class WeaponKeys
{
    public static string IsOwned(int id) => Text(id) + "wuiwP";
    public static string Level(int id, int number) => Text(id) + "wu" + Text(number);
    public static string Parts(int id, int number) => Text(id) + "wuuPm_k" + Text(number);
    public static string LastLevel(int id, int number) => Text(id) + "wuluP_k" + Text(number);
    public static string EndTime(int id, int number) => Text(id) + "wult_k" + Text(number);
    public static string Battles(int id) => "wstat" + Text(id);
    public static string Boosters(int id) => "tbsW" + Text(id);

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
