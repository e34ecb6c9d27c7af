using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BehaviourTests
{
    [Fact]
    public void Work_is_split_between_odd_and_even_frames_and_physics_steps()
    {
        using var game = GameHost.Start();
        var behaviour = new AlternatingBehaviour();
        Scenes.Root.Add(new Node("Worker", tag: "Tank") { behaviour });
        game.Advance(0.1, frameSeconds: 0.02);
        Assert.Equal("eoeoe EOEOE", $"{behaviour.FrameLog} {behaviour.StepLog}");
        Assert.Equal(("Tank", null), (behaviour.tag, behaviour.rigidbody));
    }

    private sealed class AlternatingBehaviour : GameBehaviour
    {
        public string FrameLog { get; private set; } = "";
        public string StepLog { get; private set; } = "";

        public override void OnCreated() => SetupOptimizations();
        protected override void UpdateOddFrame() => FrameLog += "o";
        protected override void UpdateEvenFrame() => FrameLog += "e";
        protected override void FixedUpdateOddFrame() => StepLog += "O";
        protected override void FixedUpdateEvenFrame() => StepLog += "E";
    }

    [Fact]
    public void Stopwatch_measures_real_time_while_updates_are_paused()
    {
        using var game = GameHost.Start();
        var timer = new Game.Timer();
        timer.Stop();
        Assert.Equal((0, false), (timer.Elapsed, timer.IsStarted));
        timer.Start();
        GameScenes.Pause();
        game.Advance(3.5);
        Assert.Equal(3.5f, timer.Elapsed, 0.01f);
        timer.Stop();
        game.Advance(1);
        Assert.Equal(3.5f, timer.Elapsed, 0.01f);
        timer.Stop();
        Assert.Equal(0, timer.Elapsed);
    }

    [Fact]
    public void Profile_is_saved_when_the_game_is_paused()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("pause-").FullName;
        using (var game = TestGame.StartGame(new() { DataFolder = folder }))
        {
            var pauseHandler = new AppPaused();
            Scenes.Root.Add(new Node("Menu") { new ProfileLoader(), pauseHandler });
            game.Advance(3);
            UserAccount.Instance.SignInAsGuest();
            UserManager.Instance.Wallet.SetStartBalance(1, 0);
            game.Advance(0.1);
            // Less than two seconds after the last save, so only the pause can cause the next one.
            UserManager.Instance.Wallet.SetStartBalance(7, 0);
            pauseHandler.OnPauseChanged(isPaused: true);
            Files.Finish();
            var savedProfile = new ProfileStore();
            savedProfile.LoadPreferenc();
            Assert.Equal(7, savedProfile.ReadInt("unsi", 0));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    [ExpectsErrors("first", "second")]
    public void System_information_is_logged_after_the_first_error()
    {
        using var game = GameHost.Start();
        List<string> logLines = [];
        Log.LineWritten += (text, _, _) => logLines.Add(text);
        ExceptionHandler.Setup();
        ExceptionHandler.Setup();
        FWDebug.Log("Tank id", 10101);
        FWDebug.Log("at", new Vector3(1, 2.5f, -3));
        FWDebug.LogWarning("x", value: true);
        Assert.Equal(["ExceptionHandler is ready.", "Tank id '10101'", "at '(1.0, 2.5, -3.0)'", "x 'True'"], logLines);
        Log.Error("first");
        Log.Error("second");
        Assert.Equal(9, logLines.Count);
    }
}
