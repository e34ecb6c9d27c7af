using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>How a game is started. The program fills it from its command line.</summary>
public sealed class GameOptions
{
    /// <summary>None: no window, no sound, and a clock that only <see cref="GameHost.Advance"/> moves.</summary>
    public IPlatform? Platform { get; set; }

    /// <summary>Where to look for resources and scenes.</summary>
    public Assembly[] Content { get; set; } = [];

    /// <summary>
    /// Scenes and templates that will be wanted first; see <see cref="Library.Prepare"/>. That begins before the window opens.
    /// </summary>
    public string[] Prepare { get; set; } = [];

    /// <summary>
    /// Size of the window in pixels on a usual display; others get one that suits them. The <see cref="Screen"/> takes its shape.
    /// </summary>
    public int Width { get; set; } = 1600;
    public int Height { get; set; } = 900;

    /// <summary>Repeats a run; later calls of <see cref="Dice.Seed"/> do nothing then.</summary>
    public int? Seed { get; set; }

    /// <summary>The mouse counts as a finger.</summary>
    public bool IsTouch { get; set; }

    /// <summary>None: a new temporary folder.</summary>
    public string? DataFolder { get; set; }

    /// <summary>The log goes to a file in the data folder, and the console only gets what concerns the player.</summary>
    public bool KeepsLog { get; set; }

    /// <summary>What stood on the command line and was no option, in its order.</summary>
    public string[] Arguments { get; set; } = [];

    /// <summary>Options by name, without the two dashes.</summary>
    public Dictionary<string, string> Options { get; set; } = [];
}
