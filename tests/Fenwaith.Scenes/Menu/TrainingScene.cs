using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Plays the tutorial with keyboard and mouse, until the first enemy drone appears.</summary>
public sealed class TrainingScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build() => new("Training") { _input };

    public override IEnumerator<Wait> Play()
    {
        GameConfig.PrepareTutorialSceneForLoading();
        GameNetwork.IsOfflineGame = true;
        Scenes.LoadOnTop(AppConstant.SceneTutorial);
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("begin");
        GameHost.Current!.Press(Key.W);
        yield return Wait.ForSeconds(5);
        GameHost.Current.Release(Key.W);
        yield return TakeScreenshot("second");
        yield return _input.Press(Key.F);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("shield");
        TutorialManager.Instance!.Missions[1].End();
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("drone");
        GameHost.Current.MoveCapturedPointer(new(60, 0));
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("beside-drone");
    }
}
