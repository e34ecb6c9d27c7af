namespace Fenwaith.Net;

/// <summary>The profile's keys for the values of one vehicle. The parameter "number" identifies an upgrade of the vehicle.</summary>
public static class VehicleKeys
{
    public static string GetOwnedKey(int id) => ToText(id) + "uiP";
    public static string GetLevelKey(int id, int number) => ToText(id) + "u" + ToText(number);
    public static string GetPartsKey(int id, int number) => ToText(id) + "uuP_k" + ToText(number);
    public static string GetLastLevelKey(int id, int number) => ToText(id) + "uluP_k" + ToText(number);
    public static string GetEndTimeKey(int id, int number) => ToText(id) + "utlt_k" + ToText(number);
    public static string GetCannonKey(int id) => ToText(id) + "uuPweaponP_k";
    public static string GetLauncherKey(int id) => ToText(id) + "uuPweaponS_k";
    public static string GetBattlesKey(int id) => "tstat" + ToText(id);
    public static string GetBoostersKey(int id) => "tbs" + ToText(id);

    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>The profile's keys for the values of one cannon or rocket launcher.</summary>
public static class WeaponKeys
{
    public static string GetOwnedKey(int id) => ToText(id) + "wuiwP";
    public static string GetLevelKey(int id, int number) => ToText(id) + "wu" + ToText(number);
    public static string GetPartsKey(int id, int number) => ToText(id) + "wuuPm_k" + ToText(number);
    public static string GetLastLevelKey(int id, int number) => ToText(id) + "wuluP_k" + ToText(number);
    public static string GetEndTimeKey(int id, int number) => ToText(id) + "wult_k" + ToText(number);
    public static string GetBattlesKey(int id) => "wstat" + ToText(id);
    public static string GetBoostersKey(int id) => "tbsW" + ToText(id);

    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>The profile's keys for the buttons of the motion controller. They are numbered from 1.</summary>
public static class ControllerKeys
{
    /// <summary>Instead of a button, this key stores whether the buttons were set up.</summary>
    public static string Setup => GetKey(8);

    public static IEnumerable<string> All => Enumerable.Range(1, 12).Select(GetKey);

    public static string GetKey(int number) => string.Create(CultureInfo.InvariantCulture, $"blaster{number}");
}
