using System.Runtime.InteropServices;

/// <summary>
/// .NET knows languages by a library that most Linux systems have, but not all. Without it the first number that is read or written
/// would end the game.
/// </summary>
internal static partial class Languages
{
    /// <summary>To be called before anything else. Without the library the game knows only English at its first start.</summary>
    public static void Prepare()
    {
        if (OperatingSystem.IsLinux() && Load() == 0) AppContext.SetSwitch("System.Globalization.Invariant", true);
    }

    /// <returns>0 when there is none.</returns>
    [LibraryImport("libSystem.Globalization.Native", EntryPoint = "GlobalizationNative_LoadICU")]
    private static partial int Load();
}
