using System.Runtime.InteropServices;

/// <summary>Lets the game run without ICU, which .NET uses for languages and formats. Some Linux systems don't have it.</summary>
internal static partial class IcuFallback
{
    /// <summary>Switches to the invariant culture if ICU is missing. Call this first. The game then starts in English.</summary>
    public static void ApplyIfNeeded()
    {
        if (OperatingSystem.IsLinux() && LoadIcu() == 0) AppContext.SetSwitch("System.Globalization.Invariant", true);
    }

    /// <returns>0 if ICU is missing.</returns>
    [LibraryImport("libSystem.Globalization.Native", EntryPoint = "GlobalizationNative_LoadICU")]
    private static partial int LoadIcu();
}
