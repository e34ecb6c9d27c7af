using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;

namespace Fenwaith.Tests;

/// <summary>
/// A virtual screen with the game's window, and simulated keyboard and mouse input. The screen has no desktop environment, so this class
/// also simulates how a desktop switches between windows. The game starts in full-screen mode, as on Windows.
/// </summary>
internal sealed partial class VirtualDesktop : IDisposable
{
    private static readonly bool _isCiRun = Environment.GetEnvironmentVariable("CI") != null;

    /// <summary>Why the tests are skipped, or null if a virtual screen can be created. In CI they fail instead of being skipped.</summary>
    public static string? SkipReason { get; } = _isCiRun || CanCreateScreen() ? null
        : "Input at the real window isn't tested, because that needs a virtual screen. "
        + "On Debian and Ubuntu, install the packages xvfb and libxtst6. Other systems than Linux aren't supported.";

    /// <summary>How long to wait for the game to report the expected input.</summary>
    private const int TimeoutMilliseconds = 5000;

    /// <summary>How many reports to read before the wait may time out, because frames take long on a busy machine.</summary>
    private const int MinReports = 100;

    private static readonly Dictionary<string, uint> _keyCodes = new()
    {
        ["W"] = 25, ["D"] = 40, ["H"] = 43, ["I"] = 31, ["Tab"] = 23, ["Enter"] = 36, ["Escape"] = 9,
        ["LeftShift"] = 50, ["LeftAlt"] = 64, ["RightAlt"] = 108,
    };

    private static readonly Dictionary<string, uint> _buttonCodes = new() { ["LeftButton"] = 1, ["SideButton"] = 8 };

    private readonly Process _screenProcess;
    private readonly ChildProcess _gameProcess;
    private readonly nint _displayHandle, _windowHandle;
    private string _sceneName = "hangar";
    private int _pointerDelta = 5;

    public VirtualDesktop()
    {
        var startInfo = new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-terminate", "-screen", "0", "1280x720x24"]);
        startInfo.RedirectStandardOutput = true;
        // This process exits when the last program on the virtual screen ends, even if the test is killed.
        _screenProcess = Process.Start(startInfo)!;
        var displayName = $":{_screenProcess.StandardOutput.ReadLine()}";
        _displayHandle = OpenDisplay(displayName);
        _gameProcess = new(WindowGame.RunGame, "", displayName);
        var errorMessage = _gameProcess.ReadLine();
        Assert.SkipWhen(errorMessage != "" && !_isCiRun, $"{errorMessage}"); // for example, OpenGL may be missing
        Assert.Equal("", errorMessage);
        _ = GetFocus(_displayHandle, out _windowHandle, out _);
    }

    private static bool CanCreateScreen() =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libXtst.so.6", out _)
        && $"{Environment.GetEnvironmentVariable("PATH")}".Split(':').Any(static folder => File.Exists(Path.Combine(folder, "Xvfb")));

    /// <summary>Sends input to the window and waits until the game has reported it.</summary>
    /// <param name="expected">The expected report. The method returns as soon as it has arrived, or after a timeout.</param>
    /// <returns>The input that the game has actually reported.</returns>
    public string SendInput(string inputs, string expected)
    {
        foreach (var input in inputs.Split(' ')) SendInput(input);
        var (reportedInput, deadline) = ("", Environment.TickCount64 + TimeoutMilliseconds);
        for (var reportCount = 1; ; reportCount++)
        {
            _ = WaitForServer(_displayHandle, 0); // waits until the display server has processed all input
            _gameProcess.WriteLine(_sceneName);
            reportedInput = $"{reportedInput} {_gameProcess.ReadLine()}".Trim();
            if (reportedInput == expected || !expected.StartsWith(reportedInput, StringComparison.Ordinal)) return reportedInput;
            if (reportCount > MinReports && Environment.TickCount64 > deadline) return reportedInput;
            if (inputs.EndsWith("move", StringComparison.Ordinal)) SendInput("move"); // keeps moving the pointer until the camera follows
        }
    }

    private void SendInput(string input)
    {
        const nint noWindow = 0;
        const int grabModeAsync = 1;
        switch (input)
        {
            case "hangar" or "battle": _sceneName = input; break;

            // Moves back and forth, so that the pointer stays inside the window.
            case "move": _ = MovePointer(_displayHandle, _pointerDelta = -_pointerDelta, 0, 0); break;

            // While the player switches between windows, the desktop grabs the whole keyboard.
            case "list": _ = GrabKeyboard(_displayHandle, GetRootWindow(_displayHandle), 0, grabModeAsync, grabModeAsync, 0); break;
            case "game" or "other":
                _ = UngrabKeyboard(_displayHandle, 0);
                _ = SetFocus(_displayHandle, input == "game" ? _windowHandle : noWindow, 0, 0);
                break;

            default:
                var (inputName, isDown) = (input[1..], input[0] == '+' ? 1 : 0);
                if (_keyCodes.TryGetValue(inputName, out var keyCode)) _ = PressKey(_displayHandle, keyCode, isDown, 0);
                else _ = PressButton(_displayHandle, _buttonCodes[inputName], isDown, 0);
                break;
        }
    }

    public void Dispose()
    {
        _gameProcess.Dispose();
        _ = CloseDisplay(_displayHandle);
        _screenProcess.WaitForExit();
        _screenProcess.Dispose();
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint displayHandle);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint GetRootWindow(nint displayHandle);

    [LibraryImport("libX11.so.6", EntryPoint = "XSync")]
    private static partial int WaitForServer(nint displayHandle, int discardMode);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetInputFocus")]
    private static partial int GetFocus(nint displayHandle, out nint windowHandle, out int revertMode);

    [LibraryImport("libX11.so.6", EntryPoint = "XSetInputFocus")]
    private static partial int SetFocus(nint displayHandle, nint windowHandle, int revertMode, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XGrabKeyboard")]
    private static partial int GrabKeyboard(
        nint displayHandle, nint windowHandle, int ownerEventMode, int pointerMode, int keyboardMode, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XUngrabKeyboard")]
    private static partial int UngrabKeyboard(nint displayHandle, nint time);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeKeyEvent")]
    private static partial int PressKey(nint displayHandle, uint keyCode, int pressState, nint delay);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeButtonEvent")]
    private static partial int PressButton(nint displayHandle, uint buttonCode, int pressState, nint delay);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeRelativeMotionEvent")]
    private static partial int MovePointer(nint displayHandle, int x, int y, nint delay);
}
