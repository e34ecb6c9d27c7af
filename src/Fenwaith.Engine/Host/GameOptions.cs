using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>Settings with which a game starts. The program fills them in from its command line.</summary>
public sealed class GameOptions
{
    /// <summary>The window with sound and input. If it's null, the game runs without them.</summary>
    public IPlatform? Platform { get; set; }

    /// <summary>The assemblies that contain resources and scenes.</summary>
    public Assembly[] Content { get; set; } = [];

    /// <summary>
    /// Scenes and templates that are needed first. They are prepared while the window opens, see <see cref="Library.Prepare"/>.
    /// </summary>
    public string[] PathsToPrepare { get; set; } = [];

    /// <summary>Usual size of the window in pixels. The platform may choose another one to suit the display.</summary>
    public int Width { get; set; } = 1600;
    public int Height { get; set; } = 900;

    /// <summary>Seed for random numbers, to repeat a run. <see cref="Dice.Seed"/> does nothing then.</summary>
    public int? Seed { get; set; }

    /// <summary>Whether to show touch controls and treat the mouse as a finger.</summary>
    public bool UsesTouch { get; set; }

    /// <summary>The folder for the player's files. If it's null, a new temporary one is used.</summary>
    public string? DataFolder { get; set; }

    /// <summary>Whether to write the log to a file in the data folder. The console then only gets what the player should know.</summary>
    public bool WritesLogFile { get; set; }

    /// <summary>Words on the command line that belong to no option, in their order.</summary>
    public string[] Arguments { get; set; } = [];

    /// <summary>Options by name, without the two dashes.</summary>
    public Dictionary<string, string> Options { get; set; } = [];
}
