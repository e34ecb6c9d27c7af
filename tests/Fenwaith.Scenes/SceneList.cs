using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Finds all visual scenes by name, opens them and takes their screenshots.</summary>
internal static class SceneList
{
    private const double FrameDuration = 1 / 60.0, MaxPlaySeconds = 180;

    private static readonly SortedDictionary<string, Type> _scenes =
        new(FindScenes().ToDictionary(VisualScene.GetSceneName), StringComparer.Ordinal);

    private static IEnumerable<Type> FindScenes() =>
        from type in typeof(VisualScene).Assembly.GetTypes()
        where type.IsSubclassOf(typeof(VisualScene)) && !type.IsAbstract
        select type;

    public static IReadOnlyList<string> SceneNames => [.. _scenes.Keys];

    public static bool IsSceneOfType<T>(string name) where T : VisualScene => _scenes[name].IsSubclassOf(typeof(T));

    /// <summary>Creates a scene and loads it.</summary>
    public static VisualScene OpenScene(string name)
    {
        var scene = (VisualScene)Activator.CreateInstance(_scenes[name])!;
        Device.UsesTouch = scene.HasTouchControls;
        Scenes.Define(name, () =>
        {
            var root = scene.Build();
            root.Add(scene.SceneRecorder);
            return root;
        });
        Scenes.Load(name);
        return scene;
    }

    /// <summary>Opens a scene for a person to look at. Escape returns to the list.</summary>
    public static void ShowScene(string name)
    {
        var scene = OpenScene(name);
        scene.SceneRecorder.EscapeSceneName = SceneMenuName;
        scene.SceneRecorder.SceneSteps = scene.Play;
    }

    private const string SceneMenuName = "";

    /// <summary>Opens the list of all scenes, with a button for each.</summary>
    public static void ShowSceneMenu()
    {
        Scenes.Define(SceneMenuName, static () =>
        {
            const int columns = 4;
            var page = Layout.Column(Layout.BuildValue("Visual scenes", Theme.HeadFontSize), Layout.Space(16)).Gap(14);
            foreach (var row in _scenes.Keys.Chunk(columns)) page.Add(Layout.Row([.. row.Select(CreateSceneButton)]).Gap(20));
            return new Node("Menu") { new Node("Screen") { new ScreenLayer(), Backdrops.BuildBackground(), page } };
        });
        Scenes.Load(SceneMenuName);

        static Node CreateSceneButton(string name) => Buttons.BuildSecondaryButton(Phrase.FromText(name), () => ShowScene(name)).Width(320);
    }

    /// <summary>Plays a scene to the end in fixed time steps, and saves its screenshots.</summary>
    public static void TakeScreenshots(GameHost game, string name, string folder)
    {
        var scene = OpenScene(name);
        scene.SceneRecorder.Folder = folder;
        game.Advance(FrameDuration, FrameDuration); // the first frame loads the scene
        var routine = scene.SceneRecorder.Begin(scene.Play());
        for (var elapsed = 0.0; !routine.IsFinished; elapsed += FrameDuration)
        {
            if (elapsed > MaxPlaySeconds) throw new TimeoutException($"Scene {name} was not over after {MaxPlaySeconds} seconds.");
            game.Advance(FrameDuration, FrameDuration);
        }
    }
}
