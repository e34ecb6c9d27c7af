namespace Fenwaith.Engine;

/// <summary>How far content is scrolled, and how it moves there. All distances are in local units.</summary>
internal sealed class ScrollMotion
{
    private const float SmoothingSeconds = 0.06f; // time constant of smooth scrolling

    /// <summary>After a swipe, the content moves as far as it would in this time at its last speed.</summary>
    private const float SwipeSeconds = 0.16f;

    private const float SnapDistance = 0.5f; // distance from the target at which smooth scrolling ends

    /// <summary>Weight of the latest frame in the speed of a drag, which would otherwise vary too much.</summary>
    private const float LatestSpeedWeight = 0.5f;

    private float _targetOffset, _dragStartOffset, _dragSpeed;
    private float? _requestedFraction; // where to scroll, from 0 to 1, once there is any content

    /// <summary>Scrolled distance from the start.</summary>
    public float Offset { get; private set; }
    public float MaxOffset { get; private set; }
    public float ContentLength { get; private set; }

    /// <summary>The offset as a fraction of its maximum, from 0 at the start to 1 at the end.</summary>
    public float Fraction => _requestedFraction ?? (MaxOffset > 0 ? Offset / MaxOffset : 0);

    /// <summary>Whether the content is still moving by itself, after the wheel was turned or after a swipe.</summary>
    public bool IsMoving => Offset != _targetOffset;

    /// <summary>Jumps to a fraction of the maximum offset as soon as there is any content.</summary>
    public void RequestFraction(float fraction) => _requestedFraction = Math.Clamp(fraction, 0, 1);

    /// <summary>Scrolls smoothly to an offset.</summary>
    public void ScrollTo(float offset) => _targetOffset = Math.Clamp(offset, 0, MaxOffset);

    /// <summary>Scrolls smoothly by a distance, which is added to that of earlier calls.</summary>
    public void ScrollBy(float distance) => ScrollTo(_targetOffset + distance);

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

    /// <summary>Called once per frame. Moves the content smoothly towards its target.</summary>
    public void Advance()
    {
        if (!IsMoving) return;
        Offset = float.Lerp(_targetOffset, Offset, MathF.Exp(-Clock.UnscaledDelta / SmoothingSeconds));
        if (MathF.Abs(Offset - _targetOffset) < SnapDistance) Offset = _targetOffset;
    }

    /// <summary>Adapts to the lengths of the content and of its visible part after a layout.</summary>
    public void UpdateRange(float contentLength, float visibleLength, bool growsAtStart)
    {
        // Keep showing the same part, unless the player is at the start to see what is new.
        if (growsAtStart && Offset > 0 && ContentLength > 0) Shift(contentLength - ContentLength);
        ContentLength = contentLength;
        MaxOffset = MathF.Max(0, contentLength - visibleLength);
        Offset = Math.Clamp(Offset, 0, MaxOffset);
        _targetOffset = Math.Clamp(_targetOffset, 0, MaxOffset);
        if (_requestedFraction is { } fraction) JumpTo(fraction * MaxOffset);
        if (contentLength > 0 && visibleLength > 0) _requestedFraction = null;
    }

    private void JumpTo(float offset) => Offset = _targetOffset = Math.Clamp(offset, 0, MaxOffset);

    private void Shift(float distance)
    {
        Offset += distance;
        _targetOffset += distance;
        _dragStartOffset += distance;
    }
}
