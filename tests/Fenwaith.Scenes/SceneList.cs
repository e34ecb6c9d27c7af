using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Finds all visual scenes by name, opens them and takes their screenshots.</summary>
internal static class SceneList
{
    private const double Frame = 1 / 60.0, LongestPlay = 180;

    private static readonly SortedDictionary<string, Type> _scenes = new(Find().ToDictionary(VisualScene.NameOf), StringComparer.Ordinal);

    private static IEnumerable<Type> Find() =>
        from type in typeof(VisualScene).Assembly.GetTypes()
        where type.IsSubclassOf(typeof(VisualScene)) && !type.IsAbstract
        select type;

    public static IReadOnlyList<string> Names => [.. _scenes.Keys];

    public static bool Is<T>(string name) where T : VisualScene => _scenes[name].IsSubclassOf(typeof(T));

    /// <summary>Creates a scene and loads it.</summary>
    public static VisualScene Open(string name)
    {
        var scene = (VisualScene)Activator.CreateInstance(_scenes[name])!;
        Device.UsesTouch = scene.IsTouch;
        Scenes.Define(name, () =>
        {
            var root = scene.Build();
            root.Add(scene.Photographer);
            return root;
        });
        Scenes.Load(name);
        return scene;
    }

    /// <summary>Opens a scene for a person to look at. Escape leads back to the list.</summary>
    public static void Show(string name)
    {
        var scene = Open(name);
        scene.Photographer.EscapeScene = MenuName;
        scene.Photographer.Play = scene.Play;
    }

    private const string MenuName = "";

    /// <summary>Opens the list of all scenes, with a button for each.</summary>
    public static void ShowAll()
    {
        Scenes.Define(MenuName, static () =>
        {
            const int columns = 4;
            var list = Kit.Column(Kit.Value("Visual scenes", Theme.Head), Kit.Space(16)).Gap(14);
            foreach (var row in _scenes.Keys.Chunk(columns)) list.Add(Kit.Row([.. row.Select(Opener)]).Gap(20));
            return new Node("Menu") { new Node("Screen") { new ScreenLayer(), Frames.Background(), list } };
        });
        Scenes.Load(MenuName);

        static Node Opener(string name) => Buttons.Secondary(Phrase.Untranslated(name), () => Show(name)).Width(320);
    }

    /// <summary>Plays a scene to the end in fixed time steps, and saves its screenshots.</summary>
    public static void Photograph(GameHost game, string name, string folder)
    {
        var scene = Open(name);
        scene.Photographer.Folder = folder;
        game.Advance(Frame, Frame); // loads the scene
        var play = scene.Photographer.Begin(scene.Play());
        for (var seconds = 0.0; !play.IsFinished; seconds += Frame)
        {
            if (seconds > LongestPlay) throw new TimeoutException($"Scene {name} was not over after {LongestPlay} seconds.");
            game.Advance(Frame, Frame);
        }
    }
}
