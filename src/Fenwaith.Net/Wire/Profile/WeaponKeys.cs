namespace Fenwaith.Net;

/// <summary>The profile's keys for the values of one cannon or rocket launcher.</summary>
public static class WeaponKeys
{
    public static string IsOwned(int id) => ToText(id) + "wuiwP";
    public static string Level(int id, int number) => ToText(id) + "wu" + ToText(number);
    public static string Parts(int id, int number) => ToText(id) + "wuuPm_k" + ToText(number);
    public static string LastLevel(int id, int number) => ToText(id) + "wuluP_k" + ToText(number);
    public static string EndTime(int id, int number) => ToText(id) + "wult_k" + ToText(number);
    public static string Battles(int id) => "wstat" + ToText(id);
    public static string Boosters(int id) => "tbsW" + ToText(id);

    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);
}
