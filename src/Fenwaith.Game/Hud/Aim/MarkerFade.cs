namespace Fenwaith.Game;

/// <summary>Fades a marker in while it's requested in every frame, and then out again.</summary>
internal sealed class MarkerFade
{
    private const float FadeSeconds = 0.2f;

    private bool _isRequested;

    public float Opacity { get; private set; }
    public bool IsVisible => _isRequested || Opacity > 0;

    public void Request() => _isRequested = true;

    public void Restart() => Opacity = 0;

    public void HideAtOnce()
    {
        _isRequested = false;
        Opacity = 0;
    }

    /// <summary>Called once per frame, after all requests.</summary>
    /// <param name="isInView">Whether the marker would be in front of the camera. Otherwise, it fades out.</param>
    public void Update(float seconds, bool isInView = true)
    {
        var change = seconds / FadeSeconds;
        Opacity = Math.Clamp(Opacity + (_isRequested && isInView ? change : -change), 0, 1);
        _isRequested = false;
    }
}
