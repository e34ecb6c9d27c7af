using System.Threading;

namespace Fenwaith.Tests;

public sealed class ScenePreparationTests
{
    private static readonly ManualResetEventSlim _finishSignal = new();
    private static volatile bool _isPrepared;

    public ScenePreparationTests()
    {
        _finishSignal.Reset();
        _isPrepared = false;
    }

    [Preparation("Prepared")]
    internal static void PrepareScene(string sceneName)
    {
        _finishSignal.Wait();
        _isPrepared = true;
        throw new InvalidOperationException($"{sceneName} opens all the same.");
    }

    [Scene("PreparedHall", "PreparedYard")]
    internal static Node BuildScene(string sceneName) => new(_isPrepared ? sceneName : "built too early");

    private static GameHost StartGame() => GameHost.Start(new GameOptions { Assemblies = [typeof(ScenePreparationTests).Assembly] });

    [Fact]
    public void Old_scene_continues_until_the_new_one_is_prepared()
    {
        const int maxFrames = 1000;
        using var game = StartGame();
        int frameCount = 0, framesBeforeChange = 0;
        App.FrameStarting += () =>
        {
            if (++frameCount == 5) _finishSignal.Set();
            if (Scenes.Name == "") framesBeforeChange = frameCount;
            if (Scenes.Name != "" || frameCount == maxFrames) App.Quit();
        };
        var rootName = "";
        App.Quitting += () => rootName = Scenes.Root.Name;
        Scenes.Load("PreparedHall");
        game.Run();
        Assert.Equal("PreparedHall", rootName);
        Assert.InRange(framesBeforeChange, 5, maxFrames - 1);
    }

    [Fact]
    public void Scene_change_takes_one_frame_on_a_simulated_clock()
    {
        using var game = StartGame();
        Scenes.Load("PreparedYard");
        using var releaseTimer = new System.Threading.Timer(static _ => _finishSignal.Set(), null, 50, Timeout.Infinite);
        game.Advance(0.01);
        Assert.Equal("PreparedYard", Scenes.Root.Name);
    }

    [Fact]
    public void Value_requested_by_several_threads_is_created_once()
    {
        var createdCount = 0;
        LazyCache<int, object> cache = new();
        var values = new object[64];
        Workers.RunParallel(values.Length, i => values[i] = cache.Get(i % 2, () =>
        {
            Interlocked.Increment(ref createdCount);
            Thread.Sleep(20); // gives other threads time to request the same value
            return new object();
        }));
        Assert.Equal(2, createdCount);
        Assert.Equal(2, values.Distinct().Count());
        Assert.Same(values[0], values[2]);
    }
}
