using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Handles the keys of the workbench scene, and shows the state of its tools.</summary>
internal sealed class WorkbenchKeys : Component
{
    private const float DegreesPerSecond = 60, PictureSeconds = 2;

    private readonly Label _state = new() { FontSize = Theme.Body, Alignment = -1 };
    private readonly Label _frames = new() { FontSize = Theme.Body, Alignment = -1 };
    private readonly Label _counts = new() { FontSize = Theme.Tiny, Alignment = -1 };
    private readonly ViewportPicture _picture = new() { Size = new(120), IsEnabled = false };
    private VehicleController? _vehicle;
    private Node _ball = null!;
    private CameraControler _view = null!;
    private TestController _test = null!;
    private ObjectCounterManager _counter = null!;
    private float _turn = 50, _shownAt;

    public Node BuildScreen()
    {
        var column = Kit.Column().Gap(Theme.Gap).Pad(Theme.ScreenMargin).Card().PinSide(isRight: false, width: 330);
        return column.And(
            Kit.Text(_frames),
            Kit.Text(_state),
            Scrolls.View(Kit.Column(Kit.Text(_counts))));
    }

    public void Begin(VehicleController vehicle, Node ball, Node eye)
    {
        var joint = new Node("Joint");
        Scenes.Root.Add(joint);
        eye.SetParent(joint, keepPlace: false);
        eye.LocalPosition = new(0, 8, -17);
        eye.LocalAngles = new(14, 0, 0);
        _vehicle = vehicle;
        _ball = ball;
        _view = new() { mainCameraJoint = joint, Camera = eye.Get<Camera>()! };
        _test = new() { fpsText = _frames };
        _counter = new() { textList = _counts };
        _picture.Picture = Library.Find<Picture>(TankManager.Instance.GetTank(vehicle.TankId).PicturePath);
        Scenes.Root.Add(new Node("Tools") { _view, _test, _counter, new SceneDevTest() });
        Scenes.Root.Add(new Node("Picture", at: new(0.5f, 0.75f, 0)) { _picture });
        vehicle.ExternalTurretControl = true;
        vehicle.EnableExternalTurretRotation = true;
    }

    public override void Frame()
    {
        if (_vehicle == null) return;
        _vehicle.ExternalTargetPoint = _ball.Position;
        _test.setAccel(Pair(Key.S, Key.W));
        _test.setSteer(Pair(Key.A, Key.D));
        _turn += Pair(Key.Left, Key.Right) * DegreesPerSecond * Clock.Delta;
        _view.SetRotation(0, _turn);
        if (Controls.WentDown(Key.Digit1)) AppManager.IsDebugRays = !AppManager.IsDebugRays;
        if (Controls.WentDown(Key.Digit2)) AppManager.IsDebugNet = !AppManager.IsDebugNet;
        if (Controls.WentDown(Key.Digit3)) AppManager.IsDebugRuntime = !AppManager.IsDebugRuntime;
        if (Controls.WentDown(Key.X)) SceneDevTest.TestXor();
        if (Controls.WentDown(Key.C)) _counter.Count();
        if (Controls.WentDown(Key.P)) ShowPicture();
        GuiUtils.FadeGuiTextureIfAny(_picture, _shownAt, PictureSeconds, fadeSpeed: 0.5f, Clock.Delta);
        if (_picture.IsEnabled) GuiUtils.ScaleGuiTexture(_picture, default, scaleFactor: 60, Clock.Delta);
        _state.Text = $"""
            1  Rays: {Is(AppManager.IsDebugRays)}
            2  Battle reports: {Is(AppManager.IsDebugNet)}
            3  A longer log: {Is(AppManager.IsDebugRuntime)}
            """;
    }

    public override void LateFrame()
    {
        if (_vehicle.OrNull() != null) _view.SetPosition(_vehicle!.Node);
    }

    private void ShowPicture()
    {
        GuiUtils.SetGuiTextureSize(_picture, new(120));
        GuiUtils.ResizeGuiTextureByScreen(_picture);
        GuiUtils.ShowFadeableGuiTexture(_picture);
        _shownAt = (float)Clock.Now;
    }

    private static int Pair(Key low, Key high) => (Controls.IsDown(high) ? 1 : 0) - (Controls.IsDown(low) ? 1 : 0);
    private static string Is(bool isOn) => isOn ? "on" : "off";
}
