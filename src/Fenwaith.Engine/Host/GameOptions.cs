using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>Settings for starting a game, usually read from the command line.</summary>
public sealed class GameOptions
{
    /// <summary>Window, sound and input. If null, the game runs without them.</summary>
    public IPlatform? Platform { get; set; }
    public Assembly[] Assemblies { get; set; } = [];

    /// <summary>Scenes and templates to prepare while the window opens, see <see cref="Library.Prepare"/>.</summary>
    public string[] PathsToPrepare { get; set; } = [];

    /// <summary>Preferred width of the window in pixels. The platform may choose another size to fit the display.</summary>
    public int Width { get; set; } = 1600;
    public int Height { get; set; } = 900;

    /// <summary>Seed for random numbers, which makes a run repeatable. <see cref="Dice.Seed"/> is then ignored.</summary>
    public int? Seed { get; set; }

    /// <summary>Whether to show touch controls and treat the mouse as a finger.</summary>
    public bool UsesTouch { get; set; }

    /// <summary>The folder for the player's files. If null, a new temporary folder is used.</summary>
    public string? DataFolder { get; set; }

    /// <summary>Whether to write the log to a file in the data folder, and only errors to the console.</summary>
    public bool WritesLogFile { get; set; }

    public string[] Arguments { get; set; } = [];

    /// <summary>Command line options by name, without the leading dashes.</summary>
    public Dictionary<string, string> Options { get; set; } = [];
}
