namespace Fenwaith.Net;

/// <summary>The profile's keys for the values of one vehicle. The parameter "number" identifies an upgrade of the vehicle.</summary>
public static class VehicleKeys
{
    public static string IsOwned(int id) => ToText(id) + "uiP";
    public static string Level(int id, int number) => ToText(id) + "u" + ToText(number);
    public static string Parts(int id, int number) => ToText(id) + "uuP_k" + ToText(number);
    public static string LastLevel(int id, int number) => ToText(id) + "uluP_k" + ToText(number);
    public static string EndTime(int id, int number) => ToText(id) + "utlt_k" + ToText(number);
    public static string Cannon(int id) => ToText(id) + "uuPweaponP_k";
    public static string Launcher(int id) => ToText(id) + "uuPweaponS_k";
    public static string Battles(int id) => "tstat" + ToText(id);
    public static string Boosters(int id) => "tbs" + ToText(id);

    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);
}
