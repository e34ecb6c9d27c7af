using System.Threading;

namespace Fenwaith.Tests;

public sealed class ScenePreparationTests
{
    private static readonly ManualResetEventSlim _mayFinish = new();
    private static volatile bool _isFinished;

    public ScenePreparationTests()
    {
        _mayFinish.Reset();
        _isFinished = false;
    }

    [Prepares("Prepared")]
    internal static void Prepare(string scene)
    {
        _mayFinish.Wait();
        _isFinished = true;
        throw new InvalidOperationException($"{scene} opens all the same.");
    }

    [Scene("PreparedHall", "PreparedYard")]
    internal static Node BuildScene(string scene) => new(_isFinished ? scene : "built too early");

    private static GameHost StartGame() => GameHost.Start(new GameOptions { Content = [typeof(ScenePreparationTests).Assembly] });

    [Fact]
    public void Old_scene_continues_until_the_new_one_is_prepared()
    {
        const int patience = 1000;
        using var game = StartGame();
        int frames = 0, before = 0;
        App.Deliveries += () =>
        {
            if (++frames == 5) _mayFinish.Set();
            if (Scenes.Name == "") before = frames;
            if (Scenes.Name != "" || frames == patience) App.Quit();
        };
        var root = "";
        App.Quitting += () => root = Scenes.Root.Name;
        Scenes.Load("PreparedHall");
        game.Run();
        Assert.Equal("PreparedHall", root);
        Assert.InRange(before, 5, patience - 1);
    }

    [Fact]
    public void Scene_change_takes_one_frame_on_a_simulated_clock()
    {
        using var game = StartGame();
        Scenes.Load("PreparedYard");
        using var release = new System.Threading.Timer(static _ => _mayFinish.Set(), null, 50, Timeout.Infinite);
        game.Advance(0.01);
        Assert.Equal("PreparedYard", Scenes.Root.Name);
    }

    [Fact]
    public void Value_requested_by_several_threads_is_created_once()
    {
        var made = 0;
        LazyCache<int, object> kept = new();
        var things = new object[64];
        Workers.Each(things.Length, i => things[i] = kept.Get(i % 2, () =>
        {
            Interlocked.Increment(ref made);
            Thread.Sleep(20); // gives other threads time to request the same value
            return new object();
        }));
        Assert.Equal(2, made);
        Assert.Equal(2, things.Distinct().Count());
        Assert.Same(things[0], things[2]);
    }
}
