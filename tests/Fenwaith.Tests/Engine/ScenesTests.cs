using System.Runtime.CompilerServices;

namespace Fenwaith.Tests;

public sealed class ScenesTests
{
    private readonly List<string> _recordedSteps = [];

    private Node CreateScene(string name) => new(name)
    {
        new Node("Manager") { new LifecycleRecorder(_recordedSteps, name + " ") },
        new Node(name + " only"),
    };

    [Fact]
    [ExpectsErrors("There is no scene \"Nowhere\"")]
    public void Scene_changes_at_the_end_of_the_frame_and_the_last_request_wins()
    {
        using var game = GameHost.Start();
        foreach (var name in new[] { "Lobby", "Map", "Results" }) Scenes.Define(name, () => CreateScene(name));
        Assert.True(Scenes.Load("Lobby"));
        Assert.True(Scenes.IsChanging);
        Assert.Equal("", Scenes.Name);
        game.Advance(0.01);
        Assert.Equal("Lobby", Scenes.Name);
        Assert.Equal(["Lobby Created", "Lobby Started"], _recordedSteps);

        _recordedSteps.Clear();
        Assert.True(Scenes.LoadOnTop("Map"));
        Assert.True(Scenes.Load("Map"));
        Assert.True(Scenes.Load("Results"));
        Assert.False(Scenes.Load("Nowhere"));
        game.Advance(0.005);
        Assert.Equal("Results", Scenes.Name);
        Assert.Equal(["Lobby Frame", "Lobby LateFrame", "Lobby Ended", "Results Created", "Results Started"], _recordedSteps);
        Assert.Null(Scenes.Find("Lobby only"));
    }

    [Fact]
    public void Scene_loaded_on_top_keeps_the_old_one_and_is_searched_first()
    {
        using var game = GameHost.Start();
        foreach (var name in new[] { "Lobby", "Map" }) Scenes.Define(name, () => CreateScene(name));
        Scenes.Load("Lobby");
        game.Advance(0.01);
        Scenes.LoadOnTop("Map");
        game.Advance(0.03);
        Assert.Equal("Map", Scenes.Find("Manager")!.Parent!.Name);
        Assert.NotNull(Scenes.Find("Lobby only"));
        Assert.Contains("Lobby Frame", _recordedSteps);
        Assert.Contains("Map Frame", _recordedSteps);

        Scenes.Find("Map")!.IsOn = false;
        Assert.Equal("Lobby", Scenes.Find("Manager")!.Parent!.Name);
        Assert.Equal("Lobby", Scenes.Find<LifecycleRecorder>("Manager")!.Node.Parent!.Name);
    }

    [Fact]
    public void Reference_to_a_part_of_an_old_scene_does_not_keep_the_rest_in_memory()
    {
        using var game = GameHost.Start();
        var (window, sibling) = OpenAndLeaveScene(game);
        GC.Collect();
        Assert.False(sibling.IsAlive);
        Assert.True(window.IsGone);
    }

    [MethodImpl(MethodImplOptions.NoInlining)] // if this method were inlined, its variables could keep the scene in memory
    private static (Node Window, WeakReference Sibling) OpenAndLeaveScene(GameHost game)
    {
        Scenes.Define("Map", static () => new("Map") { new Node("Window"), new Node("Land") });
        Scenes.Define("Results", static () => new("Results"));
        Scenes.Load("Map");
        game.Advance(0.01);
        var references = (Scenes.Find("Window")!, new WeakReference(Scenes.Find("Land")));
        Scenes.Load("Results");
        game.Advance(0.03);
        return references;
    }

    [Fact]
    public void Templates_create_new_nodes_and_other_resources_are_shared()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(ScenesTests).Assembly] });
        var crateTemplate = Library.Find<Template>("TEST/Crate")!;
        var instance = crateTemplate.Instantiate(new Vector3(5, 0, 0), Rotations.FromAngles(new(0, 90, 0)));
        Assert.NotSame(instance, crateTemplate.Instantiate());
        Assert.Equal(5, instance.Position.X);
        Assert.Null(crateTemplate.Sample.Parent);
        Assert.Same(Library.Find<Picture>("TEST/Dot"), Library.Find<Picture>("TEST/Dot"));
        Assert.Null(Library.Find<Template>("TEST/Dot"));
        Assert.Equal("unit 7", Library.Find<Template>("TEST/UNITS/7")!.Instantiate().Name);
        Assert.Null(Library.Find<Template>("TEST/UNITS/"));
        Assert.Null(Library.Find<Template>("TEST/Nothing"));
        Assert.True(Scenes.Load("TestScene"));
    }

    [Resource("TEST/Crate")]
    internal static Node CreateCrate() => new("Crate");

    [Resource("TEST/Dot")]
    internal static Picture CreateDot() => new("dot", 1, 1, [255, 255, 255, 255]);

    [Resource("TEST/UNITS/")]
    internal static Node? CreateUnit(string path) => path["TEST/UNITS/".Length..] is { Length: > 0 } id ? new Node($"unit {id}") : null;

    [Scene("TestScene")]
    internal static Node CreateTestScene() => new("TestScene");
}
