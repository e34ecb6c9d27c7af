using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ClockTests
{
    /// <summary>The game runs by itself here, as in its window: only so does a scene take time to load.</summary>
    [Fact]
    public void While_a_scene_loads_game_time_rests_and_all_other_time_goes_on()
    {
        const double loading = 0.3;
        using var game = GameHost.Start(new() { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly] });
        var times = new List<(double Game, DateTime Local, double Shared)>();
        Scenes.Define("Map", () =>
        {
            Remember();
            System.Threading.Thread.Sleep(TimeSpan.FromSeconds(loading));
            return new("Map") { new Diary([]) { On = _ => { Remember(); App.Quit(); } } };
        });
        Scenes.Load("Map");
        game.Run();

        var (before, created) = (times[0], times[1]);
        Assert.InRange(created.Game - before.Game, 0, loading / 4); // the old scene goes on for some frames
        Assert.True((created.Local - before.Local).TotalSeconds >= loading - 0.01);
        Assert.True(created.Shared - before.Shared >= loading - 0.01);

        void Remember() => times.Add((Clock.Now, Clock.Local, GameNetwork.GetTime()));
    }
}
