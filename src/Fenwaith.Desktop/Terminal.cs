using System.Runtime.InteropServices;

/// <summary>Gives the game console output on Windows, where only console programs have it, by attaching it to its terminal.</summary>
internal static partial class Terminal
{
    private const int ParentProcess = -1;
    private const int StandardOutput = -11;
    private const int ErrorIcon = 0x10;

    private static bool _hasOutput = true;

    /// <summary>Attaches the game to the terminal, unless its output goes elsewhere. Call this before anything is written.</summary>
    public static void AttachToTerminal()
    {
        if (OperatingSystem.IsWindows()) _hasOutput = GetFileType(GetStdHandle(StandardOutput)) is 1 or 3 || AttachConsole(ParentProcess);
    }

    /// <summary>Shows an error that prevents the game from running. Opens a message box if there is no terminal.</summary>
    public static void ShowError(string problem)
    {
        Console.Error.WriteLine(problem);
        if (!_hasOutput && Environment.UserInteractive) _ = MessageBox(0, problem, "Fenwaith", ErrorIcon);
    }

    [LibraryImport("kernel32")]
    private static partial nint GetStdHandle(int handleId);

    [LibraryImport("kernel32")]
    private static partial int GetFileType(nint handle);

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int processId);

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, int iconType);
}
