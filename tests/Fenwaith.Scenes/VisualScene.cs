using System.IO;

namespace Fenwaith.Tests;

/// <summary>
/// The base class of scenes for visual checks. The program finds them by reflection, and names each after its class, without "Scene". The
/// steps of a scene run in real time in a window, or as fast as possible to take screenshots.
/// </summary>
public abstract class VisualScene
{
    internal Photographer Photographer { get; } = new();

    public string Name => NameOf(GetType());

    internal static string NameOf(Type type) => type.Name.EndsWith("Scene", StringComparison.Ordinal) ? type.Name[..^5] : type.Name;

    /// <summary>Whether the scene has touch controls.</summary>
    public virtual bool IsTouch => false;

    /// <summary>Creates the scene's root node with its camera.</summary>
    public abstract Node Build();

    /// <summary>Plays the scene step by step.</summary>
    public virtual IEnumerator<Wait> Play()
    {
        yield return Photograph("scene");
    }

    /// <summary>Saves a screenshot of the current frame. If a person is watching the scene, only waits for one frame.</summary>
    protected Wait Photograph(string name) => Photographer.Take($"{Name}-{name}");

    /// <summary>Creates a node from one of the game's templates.</summary>
    protected static Node Make(string path) =>
        Library.Find<Template>(path)?.Instantiate() ?? throw new ArgumentException($"There is no template \"{path}\".");

    /// <summary>Returns the first component of this type in the scene.</summary>
    protected static T Find<T>() where T : class =>
        All<T>().FirstOrDefault() ?? throw new InvalidOperationException($"The scene has no {typeof(T).Name}.");

    protected static IReadOnlyList<T> All<T>() where T : class
    {
        var found = new List<T>();
        Scenes.Root.GetBelow(found);
        return found;
    }
}

/// <summary>Plays a scene and saves its screenshots.</summary>
internal sealed class Photographer : Component
{
    /// <summary>Whether all scenes use low graphics quality.</summary>
    public static bool IsLowQuality { get; set; }

    /// <summary>The folder for the screenshots, or null if none are saved.</summary>
    public string? Folder { get; set; }

    /// <summary>The steps to play once the scene has opened in a window.</summary>
    public Func<IEnumerator<Wait>>? Play { get; set; }

    /// <summary>The scene to which Escape leads, if the scene is open in a window.</summary>
    public string? EscapeScene { get; set; }

    public override void Started()
    {
        if (Play != null) Begin(Play());
    }

    public override void Frame()
    {
        if (IsLowQuality && Scenes.MainCamera is { } camera) camera.IsLowQuality = true;
        if (EscapeScene != null && Controls.WentDown(Key.Escape)) Scenes.Load(EscapeScene);
    }

    public Wait Take(string name) => Folder == null ? Wait.Seconds(0) : Wait.For(Begin(Save(Path.Combine(Folder, name + ".png"))));

    private static IEnumerator<Wait> Save(string file)
    {
        yield return Wait.Drawn();
        var picture = Screen.TakeScreenshot();
        if (picture.Length == 0) throw new InvalidOperationException($"{file} was not saved: the window returned no image.");
        File.WriteAllBytes(file, picture);
        Log.Info(file);
    }
}
