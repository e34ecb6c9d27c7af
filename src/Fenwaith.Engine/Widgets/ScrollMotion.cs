namespace Fenwaith.Engine;

/// <summary>How far content is scrolled, and how it moves there. All distances are in local units.</summary>
internal sealed class ScrollMotion
{
    private const float SmoothingSeconds = 0.06f; // time constant of smooth scrolling

    /// <summary>After a swipe, the content keeps scrolling by the distance that it would cover in this time at its last speed.</summary>
    private const float SwipeSeconds = 0.16f;

    private const float SnapDistance = 0.5f; // distance from the target at which smooth scrolling ends

    /// <summary>Weight of the latest frame in the speed of a drag, which would otherwise vary too much.</summary>
    private const float LatestSpeedWeight = 0.5f;

    private float _targetOffset, _dragStartOffset, _dragSpeed;

    public float Offset { get; private set; }
    public float MaxOffset { get; private set; }

    /// <summary>Whether the content is still moving by itself, after the wheel was turned or after a swipe.</summary>
    public bool IsMoving => Offset != _targetOffset;

    /// <summary>Scrolls smoothly to an offset.</summary>
    public void ScrollTo(float offset) => _targetOffset = Math.Clamp(offset, 0, MaxOffset);

    /// <summary>Scrolls smoothly by a distance, which is added to that of earlier calls.</summary>
    public void ScrollBy(float distance) => ScrollTo(_targetOffset + distance);

    public void JumpTo(float offset) => Offset = _targetOffset = Math.Clamp(offset, 0, MaxOffset);

    public void BeginDrag()
    {
        _dragStartOffset = _targetOffset = Offset;
        _dragSpeed = 0;
    }

    /// <param name="distance">Distance from the offset at which the drag has begun.</param>
    public void Drag(float distance)
    {
        var previousOffset = Offset;
        JumpTo(_dragStartOffset + distance);
        if (Clock.UnscaledDelta <= 0) return;
        var speed = (Offset - previousOffset) / Clock.UnscaledDelta;
        _dragSpeed = float.Lerp(_dragSpeed, speed, LatestSpeedWeight);
    }

    /// <summary>Keeps scrolling for a moment, if the player has let go while moving.</summary>
    public void EndDrag() => ScrollTo(Offset + _dragSpeed * SwipeSeconds);

    /// <summary>Called once per frame. Moves the content towards its target, except during a drag, which moves it directly.</summary>
    public void Advance()
    {
        if (!IsMoving) return;
        Offset = float.Lerp(_targetOffset, Offset, MathF.Exp(-Clock.UnscaledDelta / SmoothingSeconds));
        if (MathF.Abs(Offset - _targetOffset) < SnapDistance) Offset = _targetOffset;
    }

    /// <summary>Adapts to content that has been added at the start, so that the player keeps looking at the same part.</summary>
    public void Shift(float addedLength)
    {
        Offset += addedLength;
        _targetOffset += addedLength;
        _dragStartOffset += addedLength;
    }

    public void SetRange(float maxOffset)
    {
        MaxOffset = maxOffset;
        Offset = Math.Clamp(Offset, 0, maxOffset);
        _targetOffset = Math.Clamp(_targetOffset, 0, maxOffset);
    }
}
