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
    private static readonly bool _isInCi = Environment.GetEnvironmentVariable("CI") != null;

    /// <summary>Why the tests are skipped, or null if a virtual screen can be created. In CI they fail instead of being skipped.</summary>
    public static string? Missing { get; } = _isInCi || HasScreen() ? null
        : "Input at the real window isn't tested, because that needs a virtual screen. "
        + "On Debian and Ubuntu, install the packages xvfb and libxtst6. Other systems than Linux aren't supported.";

    /// <summary>How long to wait for the game to report the expected input.</summary>
    private const int TimeoutMilliseconds = 5000;

    /// <summary>The minimum number of reports to read before a timeout, because frames take long on a busy machine.</summary>
    private const int MinAnswers = 100;

    private static readonly Dictionary<string, uint> _keys = new()
    {
        ["W"] = 25, ["D"] = 40, ["H"] = 43, ["I"] = 31, ["Tab"] = 23, ["Enter"] = 36, ["Escape"] = 9,
        ["LeftShift"] = 50, ["LeftAlt"] = 64, ["RightAlt"] = 108,
    };

    private static readonly Dictionary<string, uint> _buttons = new() { ["LeftButton"] = 1, ["SideButton"] = 8 };

    private readonly Process _screen;
    private readonly OtherProcess _game;
    private readonly nint _display, _window;
    private string _scene = "hangar";
    private int _delta = 5;

    public VirtualDesktop()
    {
        var start = new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-terminate", "-screen", "0", "1280x720x24"]);
        start.RedirectStandardOutput = true;
        _screen = Process.Start(start)!; // exits when the last program on it ends, even if the test is killed
        var name = $":{_screen.StandardOutput.ReadLine()}";
        _display = OpenDisplay(name);
        _game = new(WindowGame.Play, "", name);
        var problem = _game.ReadLine();
        Assert.SkipWhen(problem != "" && !_isInCi, $"{problem}"); // for example because there is no OpenGL
        Assert.Equal("", problem);
        _ = GetFocus(_display, out _window, out _);
    }

    private static bool HasScreen() =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libXtst.so.6", out _)
        && $"{Environment.GetEnvironmentVariable("PATH")}".Split(':').Any(static folder => File.Exists(Path.Combine(folder, "Xvfb")));

    /// <summary>Sends input to the window and waits until the game has reported it.</summary>
    /// <param name="expected">The expected report. The method returns as soon as it has arrived, or after a timeout.</param>
    /// <returns>The input that the game has actually reported.</returns>
    public string Do(string hands, string expected)
    {
        foreach (var act in hands.Split(' ')) Do(act);
        var (heard, end) = ("", Environment.TickCount64 + TimeoutMilliseconds);
        for (var answers = 1; ; answers++)
        {
            _ = Sync(_display, 0); // waits until the display server has processed all input
            _game.WriteLine(_scene);
            heard = $"{heard} {_game.ReadLine()}".Trim();
            if (heard == expected || !expected.StartsWith(heard, StringComparison.Ordinal)) return heard;
            if (answers > MinAnswers && Environment.TickCount64 > end) return heard;
            if (hands.EndsWith("move", StringComparison.Ordinal)) Do("move"); // keeps moving the pointer until the camera follows
        }
    }

    private void Do(string act)
    {
        const nint nobody = 0;
        const int runsOn = 1;
        switch (act)
        {
            case "hangar" or "battle": _scene = act; break;

            // Moves back and forth, so that the pointer stays inside the window.
            case "move": _ = MovePointer(_display, _delta = -_delta, 0, 0); break;

            // While the player switches between windows, the desktop grabs the whole keyboard.
            case "list": _ = GrabKeyboard(_display, RootWindow(_display), 0, runsOn, runsOn, 0); break;
            case "game" or "other":
                _ = UngrabKeyboard(_display, 0);
                _ = SetFocus(_display, act == "game" ? _window : nobody, 0, 0);
                break;

            default:
                var (name, isDown) = (act[1..], act[0] == '+' ? 1 : 0);
                if (_keys.TryGetValue(name, out var key)) _ = PressKey(_display, key, isDown, 0);
                else _ = PressButton(_display, _buttons[name], isDown, 0);
                break;
        }
    }

    public void Dispose()
    {
        _game.Dispose();
        _ = CloseDisplay(_display);
        _screen.WaitForExit();
        _screen.Dispose();
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint RootWindow(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XSync")]
    private static partial int Sync(nint display, int forgets);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetInputFocus")]
    private static partial int GetFocus(nint display, out nint window, out int revertsTo);

    [LibraryImport("libX11.so.6", EntryPoint = "XSetInputFocus")]
    private static partial int SetFocus(nint display, nint window, int revertsTo, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XGrabKeyboard")]
    private static partial int GrabKeyboard(
        nint display, nint window, int owner, int pointer, int keys, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XUngrabKeyboard")]
    private static partial int UngrabKeyboard(nint display, nint time);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeKeyEvent")]
    private static partial int PressKey(nint display, uint key, int isDown, nint delay);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeButtonEvent")]
    private static partial int PressButton(nint display, uint button, int isDown, nint delay);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeRelativeMotionEvent")]
    private static partial int MovePointer(nint display, int x, int y, nint delay);
}
