namespace Fenwaith.Tests;

/// <summary>All visual scenes by name, and how they are opened and photographed.</summary>
internal static class SceneList
{
    private const double Frame = 1 / 60.0, LongestPlay = 180;

    private static readonly SortedDictionary<string, Type> _scenes = new(typeof(VisualScene).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(VisualScene)) && !type.IsAbstract).ToDictionary(VisualScene.NameOf), StringComparer.Ordinal);

    public static IReadOnlyList<string> Names => [.. _scenes.Keys];

    /// <summary>Makes the scene known to the engine and asks for it.</summary>
    public static VisualScene Open(string name)
    {
        var scene = (VisualScene)Activator.CreateInstance(_scenes[name])!;
        Scenes.Define(name, () =>
        {
            var root = scene.Build();
            root.Add(scene.Photographer);
            return root;
        });
        Scenes.Load(name);
        return scene;
    }

    /// <summary>Plays a scene in fixed steps until it is over, saving its pictures.</summary>
    public static void Photograph(GameHost game, string name, string folder)
    {
        var scene = Open(name);
        scene.Photographer.Folder = folder;
        game.Advance(Frame, Frame); // the scene comes up
        var play = scene.Photographer.Begin(scene.Play());
        for (var seconds = 0.0; !play.IsFinished; seconds += Frame)
        {
            if (seconds > LongestPlay) throw new TimeoutException($"Scene {name} was not over after {LongestPlay} seconds.");
            game.Advance(Frame, Frame);
        }
    }
}
