namespace Fenwaith.Game;

/// <summary>The menu over a battle: go on, leave, and the options.</summary>
public sealed class PanelOptionsuUI : OptionsList
{
    private readonly Swipe _swipe = new(leastShare: 0.1f);

    protected override void ApplyChanges()
    {
        if (GameManager.Instance is not { } battle) return;
        battle.ApplyUserSettings();
        if (battle.GetMyTankController()?.ParametersController is RobotParameters robot) robot.FollowJoystick();
    }

    public void OnClickResume()
    {
        WindowManager.HideWindowsOfPlayer(); // a stroke also ends what was opened from here
        GameManager.Instance?.DeActivateWindowGameMenu();
    }

    public void OnClickQuit()
    {
        WindowManager.HideWindowOptions();
        if (GameConfig.IsTutorial) AppManager.LoadMenuScene(); // nothing was fought for
        else WindowManager.ShowWindowConfirmQuitGame();
    }

    public override void Frame()
    {
        base.Frame();
        if (_swipe.Take().Y < 0) OnClickResume();
    }
}
