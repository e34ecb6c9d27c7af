using System.IO;

namespace Fenwaith.Tests;

/// <summary>
/// The base class of scenes for visual checks. The program finds them by reflection, and names each after its class, without "Scene". The
/// steps of a scene run in real time in a window, or as fast as possible to take screenshots.
/// </summary>
public abstract class VisualScene
{
    internal SceneRecorder SceneRecorder { get; } = new();

    public string Name => GetSceneName(GetType());

    internal static string GetSceneName(Type type) => type.Name.EndsWith("Scene", StringComparison.Ordinal) ? type.Name[..^5] : type.Name;

    /// <summary>Whether the scene has touch controls.</summary>
    public virtual bool HasTouchControls => false;

    /// <summary>Creates the scene's root node with its camera.</summary>
    public abstract Node Build();

    /// <summary>Plays the scene step by step.</summary>
    public virtual IEnumerator<Wait> Play()
    {
        yield return TakeScreenshot("scene");
    }

    /// <summary>Saves a screenshot of the current frame. If a person is watching the scene, only waits for one frame.</summary>
    protected Wait TakeScreenshot(string name) => SceneRecorder.TakeScreenshot($"{Name}-{name}");

    /// <summary>Creates a node from one of the game's templates.</summary>
    protected static Node CreateFromTemplate(string path) =>
        Library.Find<Template>(path)?.Instantiate() ?? throw new ArgumentException($"There is no template \"{path}\".");

    /// <summary>Returns the first component of this type in the scene.</summary>
    protected static T FindComponent<T>() where T : class =>
        FindComponents<T>().FirstOrDefault() ?? throw new InvalidOperationException($"The scene has no {typeof(T).Name}.");

    protected static IReadOnlyList<T> FindComponents<T>() where T : class
    {
        var components = new List<T>();
        Scenes.Root.GetBelow(components);
        return components;
    }
}

/// <summary>Plays a scene and saves its screenshots.</summary>
internal sealed class SceneRecorder : Component
{
    /// <summary>Whether all scenes use low graphics quality.</summary>
    public static bool IsLowQuality { get; set; }

    /// <summary>The folder for the screenshots, or null if none are saved.</summary>
    public string? Folder { get; set; }

    /// <summary>The steps to play once the scene has opened in a window.</summary>
    public Func<IEnumerator<Wait>>? SceneSteps { get; set; }

    /// <summary>The scene to which Escape leads, if the scene is open in a window.</summary>
    public string? EscapeSceneName { get; set; }

    public override void OnStarted()
    {
        if (SceneSteps != null) Begin(SceneSteps());
    }

    public override void OnFrame()
    {
        if (IsLowQuality && Scenes.MainCamera is { } camera) camera.IsLowQuality = true;
        if (EscapeSceneName != null && Controls.WentDown(Key.Escape)) Scenes.Load(EscapeSceneName);
    }

    public Wait TakeScreenshot(string name) =>
        Folder == null ? Wait.ForSeconds(0) : Wait.ForOperation(Begin(SaveScreenshot(Path.Combine(Folder, name + ".png"))));

    private static IEnumerator<Wait> SaveScreenshot(string filePath)
    {
        yield return Wait.UntilDrawn();
        var imageData = Screen.TakeScreenshot();
        if (imageData.Length == 0) throw new InvalidOperationException($"{filePath} was not saved: the window returned no image.");
        File.WriteAllBytes(filePath, imageData);
        Log.Info(filePath);
    }
}
