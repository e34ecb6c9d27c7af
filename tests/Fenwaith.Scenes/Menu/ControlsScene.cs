using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Rearranges the touch buttons, and chooses the keys of a motion controller.</summary>
public class ControlsScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override bool HasTouchControls => true;

    public override Node Build()
    {
        ExternalServices.MotionController = new FakeMotionController();
        return new Node("Menu") { _input }.WithChildren(MainMenuScreen.BuildWithHangar());
    }

    public override IEnumerator<Wait> Play()
    {
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(1);
        MenuManager.Instance.PlayAnimation(PanelState.OptionsPanelName);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("1-options");
        yield return _input.Click(Scenes.Find(UiText.ArrangeButtons.Name)!);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("2-buttons");
        SimulatedInput.PointAt(Scenes.Find("Board")!.Find("Joystick")!);
        yield return Wait.ForFrames(1);
        GameHost.Current!.PressPointer();
        yield return Wait.ForFrames(1);
        GameHost.Current.MovePointer(new(330, 260));
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("3-moving");
        GameHost.Current.ReleasePointer();
        yield return Wait.ForFrames(2);
        yield return _input.Click(Scenes.Find("ArrangeControls")!.Find(UiText.Done.Name)!);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("4-options-again");
        yield return _input.Click(Scenes.Find("EditorSwitch")!);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("5-way-to-the-keys");
        FindComponent<WindowsSystemMessagesuUI>().Hide();
        GameWindow.ControllerKeys.Show<ControllerKeyEditor>()?.Show();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("5-keys");
        foreach (var key in new[] { BlasterKeyEnum.A, BlasterKeyEnum.THUMB1, BlasterKeyEnum.THUMB2, BlasterKeyEnum.FIRE })
        {
            FakeMotionController.HeldKey = key;
            yield return Wait.ForFrames(2);
            FakeMotionController.HeldKey = BlasterKeyEnum.NONE;
            yield return Wait.ForFrames(2);
        }
        yield return TakeScreenshot("6-three-keys");
    }

    private sealed class FakeMotionController : IMotionController
    {
        public static BlasterKeyEnum HeldKey { get; set; }
        public bool IsConnected => true;
        public float Pitch => 0;
        public float Yaw => 0;
        public void Start() { }
        public bool IsDown(int key) => key == (int)HeldKey;
    }
}

/// <summary>Shows the pages for touch buttons and motion controllers in Russian, to check that the longer texts fit.</summary>
public sealed class ControlsInRussianScene : ControlsScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
