using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Plays the tutorial with keyboard and mouse, until the first enemy drone appears.</summary>
public sealed class TrainingScene : VisualScene
{
    private readonly Hand _hand = new();

    public override Node Build() => new("Training") { _hand };

    public override IEnumerator<Wait> Play()
    {
        GameConfig.PrepareTutorialSceneForLoading();
        GameNetwork.IsOfflineGame = true;
        Scenes.LoadOnTop(AppConstant.SceneTutorial);
        yield return Wait.Seconds(1.5);
        yield return Photograph("begin");
        GameHost.Running!.Press(Key.W);
        yield return Wait.Seconds(5);
        GameHost.Running.Release(Key.W);
        yield return Photograph("second");
        yield return _hand.Press(Key.F);
        yield return Wait.Seconds(0.5);
        yield return Photograph("shield");
        TutorialManager.Instance!.missions[1].StopMission();
        yield return Wait.Seconds(2);
        yield return Photograph("drone");
        GameHost.Running.MoveCapturedPointer(new(60, 0));
        yield return Wait.Seconds(1);
        yield return Photograph("beside-drone");
    }
}
