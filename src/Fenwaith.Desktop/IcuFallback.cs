using System.Runtime.InteropServices;

/// <summary>
/// Lets the game run without ICU, the library that .NET uses for languages and formats. Some Linux systems don't have it, and the game
/// would crash the first time it parses or formats a number.
/// </summary>
internal static partial class IcuFallback
{
    /// <summary>
    /// Switches to the invariant culture if ICU is missing. Call this before anything else. The game can't detect the player's language
    /// then, and starts in English.
    /// </summary>
    public static void ApplyIfNeeded()
    {
        if (OperatingSystem.IsLinux() && LoadIcu() == 0) AppContext.SetSwitch("System.Globalization.Invariant", true);
    }

    /// <returns>0 if ICU is missing.</returns>
    [LibraryImport("libSystem.Globalization.Native", EntryPoint = "GlobalizationNative_LoadICU")]
    private static partial int LoadIcu();
}
