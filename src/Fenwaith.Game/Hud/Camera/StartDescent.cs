namespace Fenwaith.Game;

/// <summary>Lets the camera sink slowly to the player's start position while they wait for their vehicle.</summary>
internal sealed class StartDescent
{
    private const float InitialHeight = 10; // metres above the start position
    private const float MetresPerSecond = 1.5f;

    private float? _endHeight; // null while the camera isn't sinking

    /// <param name="camera">The camera's node, which must be at the start position.</param>
    public void Begin(Node camera, float endHeight)
    {
        camera.Position += new Vector3(0, InitialHeight, 0);
        _endHeight = endHeight;
    }

    public void Stop() => _endHeight = null;

    public void Update(Node camera, float seconds)
    {
        if (_endHeight is not { } endHeight) return;
        var hasArrived = camera.Position.Y < endHeight;
        if (hasArrived) Stop();
        else camera.Position -= new Vector3(0, MetresPerSecond * seconds, 0);
    }
}
