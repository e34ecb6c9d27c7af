using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Rearranges the touch buttons, and chooses the keys of a motion controller.</summary>
public class ControlsScene : VisualScene
{
    private readonly Hand _hand = new();

    public override bool IsTouch => true;

    public override Node Build()
    {
        ExternalServices.MotionController = new Controller();
        return new("Menu") { _hand, Hangar.Build(), MainMenuScreen.Build() };
    }

    public override IEnumerator<Wait> Play()
    {
        MenuManager.Instance!.ShowMenu();
        yield return Wait.Seconds(1);
        MenuManager.Instance.PlayAnimation(PanelState.OptionsPanelName);
        yield return Wait.Seconds(1);
        yield return Photograph("1-options");
        yield return _hand.Click(Scenes.Find(Words.Arrange.Name)!);
        yield return Wait.Seconds(1);
        yield return Photograph("2-buttons");
        Hand.Point(Scenes.Find("Board")!.Find("Joystick")!);
        yield return Wait.Frames(1);
        GameHost.Running!.PressPointer();
        yield return Wait.Frames(1);
        GameHost.Running.MovePointer(new(330, 260));
        yield return Wait.Seconds(0.3);
        yield return Photograph("3-moving");
        GameHost.Running.ReleasePointer();
        yield return Wait.Frames(2);
        yield return _hand.Click(Scenes.Find("ArrangeControls")!.Find(Words.Done.Name)!);
        yield return Wait.Seconds(1);
        yield return Photograph("4-options-again");
        yield return _hand.Click(Scenes.Find("EditorSwitch")!);
        yield return Wait.Seconds(1);
        yield return Photograph("5-way-to-the-keys");
        Find<WindowsSystemMessagesuUI>().HideThis();
        WindowManager.ShowWindowBlasterSetControls();
        yield return Wait.Seconds(0.5);
        yield return Photograph("5-keys");
        foreach (var key in new[] { BlasterKeyEnum.A, BlasterKeyEnum.THUMB1, BlasterKeyEnum.THUMB2, BlasterKeyEnum.FIRE })
        {
            Controller.Held = key;
            yield return Wait.Frames(2);
            Controller.Held = BlasterKeyEnum.NONE;
            yield return Wait.Frames(2);
        }
        yield return Photograph("6-three-keys");
    }

    private sealed class Controller : IMotionController
    {
        public static BlasterKeyEnum Held { get; set; }
        public bool IsConnected => true;
        public float Pitch => 0;
        public float Yaw => 0;
        public void Start() { }
        public bool IsDown(int key) => key == (int)Held;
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
