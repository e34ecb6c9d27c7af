namespace Fenwaith.Content;

/// <summary>Positions the camera so that the vehicles appear above the panels, in windows of any height.</summary>
public sealed class ResultsCamera : Component
{
    private const float CameraDistance = 15, CameraHeight = 2.8f; // in metres, for a vehicle of scale 1

    public required Camera Camera { get; init; }

    /// <summary>Height of the panels at the bottom of the screen, in pixels.</summary>
    public required float PanelsHeight { get; init; }

    /// <summary>Scale of the largest vehicle.</summary>
    public required float Scale { get; init; }

    private float _screenHeight;

    public override void OnFrame()
    {
        if (_screenHeight == Screen.Height) return;
        _screenHeight = Screen.Height;
        var panelsTop = 2 * PanelsHeight / _screenHeight - 1;
        var halfFieldOfView = float.DegreesToRadians(Camera.FieldOfView / 2);
        var tilt = MathF.Atan(CameraHeight / CameraDistance) + MathF.Atan(panelsTop * MathF.Tan(halfFieldOfView));
        Node.LocalPosition = new Vector3(0, CameraHeight, -CameraDistance) * Scale;
        Node.LocalAngles = new(float.RadiansToDegrees(tilt), 0, 0);
    }
}
