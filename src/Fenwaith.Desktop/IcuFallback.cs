using System.Runtime.InteropServices;

/// <summary>
/// Lets the game run without ICU, the language library of .NET, which most but not all Linux systems have. Without this class, the game
/// would crash at the first number that it reads or writes.
/// </summary>
internal static partial class IcuFallback
{
    /// <summary>
    /// Call it before anything else. Without the library, the game can't detect the player's language and starts in English.
    /// </summary>
    public static void Apply()
    {
        if (OperatingSystem.IsLinux() && Load() == 0) AppContext.SetSwitch("System.Globalization.Invariant", true);
    }

    /// <returns>0 if the library is missing.</returns>
    [LibraryImport("libSystem.Globalization.Native", EntryPoint = "GlobalizationNative_LoadICU")]
    private static partial int Load();
}
