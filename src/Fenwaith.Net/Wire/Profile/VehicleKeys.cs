namespace Fenwaith.Net;

/// <summary>The profile's keys for one vehicle. "number" identifies the value, as in the game's upgrade records.</summary>
public static class VehicleKeys
{
    public static string IsOwned(int id) => Text(id) + "uiP";
    public static string Level(int id, int number) => Text(id) + "u" + Text(number);
    public static string Parts(int id, int number) => Text(id) + "uuP_k" + Text(number);
    public static string LastLevel(int id, int number) => Text(id) + "uluP_k" + Text(number);
    public static string EndTime(int id, int number) => Text(id) + "utlt_k" + Text(number);
    public static string Cannon(int id) => Text(id) + "uuPweaponP_k";
    public static string Launcher(int id) => Text(id) + "uuPweaponS_k";
    public static string Battles(int id) => "tstat" + Text(id);
    public static string Boosters(int id) => "tbs" + Text(id);

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
