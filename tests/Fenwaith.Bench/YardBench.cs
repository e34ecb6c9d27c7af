using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much memory each frame allocates while a tank drives through the physics scene, with widgets on the screen.
/// </summary>
public sealed class YardBench : Bench
{
    private const int FramesPerSecond = 60;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions
        {
            Platform = new RaylibPlatform { WindowSize = (1280, 720), IsUnattended = true },
            Seed = 1,
            Assemblies = GameAssemblies.Content,
        });
        var scene = SceneList.OpenScene("PhysicsYard");
        game.Advance(1 / 60.0);
        scene.SceneRecorder.Begin(scene.Play());
        game.Advance(5); // waits until the tank drives and all code has been compiled
        for (var second = 1; second <= 3; second++)
        {
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < FramesPerSecond; frame++) game.Advance(1.0 / FramesPerSecond);
            report.Add(
                $"second-{second}", (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)FramesPerSecond, "bytes-a-frame");
        }
    }
}
