using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Handles the keys of the workbench scene, and shows the state of its tools.</summary>
internal sealed class WorkbenchKeys : Component
{
    private const float DegreesPerSecond = 60, ImageSeconds = 2;

    private readonly Label _stateLabel = new() { FontSize = Theme.BodyFontSize, Alignment = Alignment.Start };
    private readonly Label _frameRateLabel = new() { FontSize = Theme.BodyFontSize, Alignment = Alignment.Start };
    private readonly Label _countsLabel = new() { FontSize = Theme.TinyFontSize, Alignment = Alignment.Start };
    private readonly ViewportImage _image = new() { Size = new(120), IsEnabled = false };
    private VehicleController? _vehicle;
    private Node _ball = null!;
    private CameraControler _cameraController = null!;
    private TestController _testController = null!;
    private ObjectCounterManager _counter = null!;
    private float _cameraHeading = 50, _imageStartTime;

    public Node BuildScreen()
    {
        var column = Layout.Column().Gap(Theme.Gap).Pad(Theme.ScreenMargin).WithPanel().PinToSide(isRight: false, width: 330);
        return column.WithChildren(
            Layout.Text(_frameRateLabel),
            Layout.Text(_stateLabel),
            ScrollViews.BuildScrollView(Layout.Column(Layout.Text(_countsLabel))));
    }

    public void SetUp(VehicleController vehicle, Node ball, Node cameraNode)
    {
        var cameraJoint = new Node("Joint");
        Scenes.Root.Add(cameraJoint);
        cameraNode.SetParent(cameraJoint, keepWorldTransform: false);
        cameraNode.LocalPosition = new(0, 8, -17);
        cameraNode.LocalAngles = new(14, 0, 0);
        _vehicle = vehicle;
        _ball = ball;
        _cameraController = new() { CameraJoint = cameraJoint, Camera = cameraNode.Get<Camera>()! };
        _testController = new() { FrameRateLabel = _frameRateLabel };
        _counter = new() { CountsLabel = _countsLabel };
        _image.Picture = Library.Find<Picture>(Tanks.Get(vehicle.TankId).ImagePath);
        Scenes.Root.Add(new Node("Tools") { _cameraController, _testController, _counter, new SceneDevTest() });
        Scenes.Root.Add(new Node("Picture", position: new(0.5f, 0.75f, 0)) { _image });
        vehicle.Aiming.Bot.IsInControl = true;
        vehicle.Aiming.Bot.IsFollowingTarget = true;
    }

    public override void OnFrame()
    {
        if (_vehicle == null) return;
        _vehicle.Aiming.Bot.Target = _ball.Position;
        _testController.SetThrottle(GetAxisDirection(Key.S, Key.W));
        _testController.SetSteering(GetAxisDirection(Key.A, Key.D));
        _cameraHeading += GetAxisDirection(Key.Left, Key.Right) * DegreesPerSecond * Clock.Delta;
        _cameraController.SetRotation(0, _cameraHeading);
        if (Controls.WentDown(Key.Digit1)) DebugOptions.ShowsRays = !DebugOptions.ShowsRays;
        if (Controls.WentDown(Key.Digit2)) DebugOptions.ReportsBattleEvents = !DebugOptions.ReportsBattleEvents;
        if (Controls.WentDown(Key.Digit3)) DebugOptions.LogsPrices = !DebugOptions.LogsPrices;
        if (Controls.WentDown(Key.X)) SceneDevTest.TestEncryption();
        if (Controls.WentDown(Key.C)) _counter.CountLiveNodes();
        if (Controls.WentDown(Key.P)) ShowImage();
        GuiUtils.FadeGuiTextureIfAny(_image, _imageStartTime, ImageSeconds, fadeSpeed: 0.5f, Clock.Delta);
        if (_image.IsEnabled) GuiUtils.ScaleGuiTexture(_image, default, scaleFactor: 60, Clock.Delta);
        _stateLabel.Text = $"""
            1  Rays: {FormatOnOff(DebugOptions.ShowsRays)}
            2  Battle reports: {FormatOnOff(DebugOptions.ReportsBattleEvents)}
            3  A longer log: {FormatOnOff(DebugOptions.LogsPrices)}
            """;
    }

    public override void OnLateFrame()
    {
        if (_vehicle.OrNull() != null) _cameraController.SetPosition(_vehicle!.Node);
    }

    private void ShowImage()
    {
        GuiUtils.SetGuiTextureSize(_image, new(120));
        GuiUtils.ResizeGuiTextureByScreen(_image);
        GuiUtils.ShowFadeableGuiTexture(_image);
        _imageStartTime = (float)Clock.Now;
    }

    private static int GetAxisDirection(Key negativeKey, Key positiveKey) =>
        (Controls.IsDown(positiveKey) ? 1 : 0) - (Controls.IsDown(negativeKey) ? 1 : 0);
    private static string FormatOnOff(bool isOn) => isOn ? "on" : "off";
}
