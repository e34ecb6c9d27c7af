namespace Fenwaith.Server;

/// <summary>
/// The values that the game leaves out of the profiles that it uploads, so that the server keeps the stored ones: the
/// buttons of the motion controller, the position of the shield button, and two of each vehicle's upgrade levels.
/// </summary>
internal static class KeptValues
{
    public static bool Contains(string key) =>
        key is ProfileKeys.ShieldX or ProfileKeys.ShieldY
        || key.StartsWith("blaster", StringComparison.Ordinal) || IsUpgradeLevel(key);

    /// <summary>Whether a key is for a vehicle's fire power or crew, such as "10101u0" or "10101u4".</summary>
    private static bool IsUpgradeLevel(string key) =>
        key is [>= '0' and <= '9', .., >= '0' and <= '9', 'u', '0' or '4'];
}
