namespace Fenwaith.Engine;

/// <summary>
/// Scrolls content that is longer than its node, with the mouse wheel or by dragging the content or the scroll bar. New content doesn't
/// move what the player is looking at. The content has to be below this node, usually inside a <see cref="Clip"/>.
/// </summary>
public sealed class ScrollArea : Widget
{
    // Scrolled distance per notch of the mouse wheel, in logical pixels.
    private const float WheelStep = 90;

    // Distance in logical pixels from which a movement with the button down counts as a drag.
    private const float MinDragDistance = 8;

    // Minimum length of the scroll bar, in logical pixels.
    private const float MinBarLength = 44;

    // Time constant of smooth scrolling.
    private const float GlideSeconds = 0.06f;

    // After a swipe, the content scrolls on as far as it would move in this time at its last speed.
    private const float ThrowSeconds = 0.16f;

    private Node? _attachedContent;
    private float? _requestedPosition;
    private float _offset, _targetOffset, _maxOffset, _contentLength, _speed, _grabbedOffset;
    private Vector2 _grabbedPointer;
    private bool _isBarHeld;

    public Node? Content { get; set; }

    /// <summary>The scroll bar. It can be dragged, and is hidden when all of the content is visible.</summary>
    public Node? Bar { get; set; }

    /// <summary>A hint that is shown while there is more content after the visible part.</summary>
    public Node? MoreHint { get; set; }

    /// <summary>Whether the content scrolls horizontally.</summary>
    public bool IsHorizontal { get; set; }

    /// <summary>Whether new content is added at the start, as in a chat with the newest message on top.</summary>
    public bool GrowsAtStart { get; set; }

    /// <summary>Scroll position from 0 to 1: x is 0 at the left, y is 1 at the top. It can be set before there is any content.</summary>
    public Vector2 ScrollPosition
    {
        get
        {
            var share = _requestedPosition ?? (_maxOffset > 0 ? _offset / _maxOffset : 0);
            return IsHorizontal ? new(share, 1) : new(0, 1 - share);
        }
        set => _requestedPosition = Math.Clamp(IsHorizontal ? value.X : 1 - value.Y, 0, 1);
    }

    /// <summary>Whether the content is longer than the visible part.</summary>
    public bool CanScroll => _maxOffset > 0;

    /// <summary>Scrolled distance in local units.</summary>
    internal float Offset => _offset;
    internal bool IsDragged { get; private set; }

    /// <summary>Whether the player is dragging the content, or it is still moving from the wheel or a swipe.</summary>
    internal bool IsMoving { get; private set; }

    private int Axis => IsHorizontal ? 0 : 1;
    private float ViewLength => Node.Area.Size[Axis];

    internal override void WentLive()
    {
        base.WentLive();
        Widgets.ScrollAreas.Add(this);
    }

    internal override void WentOff()
    {
        base.WentOff();
        Widgets.ScrollAreas.Remove(this);
    }

    /// <summary>Scrolls just far enough to show a part of the content.</summary>
    public void ScrollIntoView(Node part)
    {
        var (high, low) = (Node.ToLocal(new(part.Area.Corner(1), 0)), Node.ToLocal(new(part.Area.Corner(3), 0)));
        var (corner, size) = (-Node.Area.Pivot * Node.Area.Size, Node.Area.Size);
        var (before, behind) = IsHorizontal
            ? (corner.X - high.X, low.X - corner.X - size.X)
            : (high.Y - corner.Y - size.Y, corner.Y - low.Y);
        if (before > 0) ScrollTo(_offset - before);
        else if (behind > 0) ScrollTo(_offset + behind);
    }

    // ---- input ----

    internal void ScrollByWheel(float turns) => ScrollTo(_targetOffset - turns * WheelStep);

    internal void Grab(Vector2 pointer, Node part)
    {
        _grabbedPointer = pointer;
        _grabbedOffset = _targetOffset = _offset;
        _speed = 0;
        IsDragged = _isBarHeld = false;
        for (var node = part; node != null && !_isBarHeld; node = node.Parent) _isBarHeld = node == Bar;
    }

    /// <returns>Whether the pointer has moved far enough for a drag. Releasing it doesn't count as a click then.</returns>
    internal bool Drag(Vector2 pointer)
    {
        var way = (pointer - _grabbedPointer) / Node.WorldScale.X;
        var moved = IsHorizontal ? -way.X : way.Y;
        if (!IsDragged && MathF.Abs(moved) < MinDragDistance) return false;
        IsDragged = true;
        var before = _offset;
        var wanted = _isBarHeld
            ? _grabbedOffset - moved * _maxOffset / MathF.Max(1, ViewLength - BarLength)
            : _grabbedOffset + moved;
        _offset = _targetOffset = Math.Clamp(wanted, 0, _maxOffset);
        if (Clock.UnscaledDelta > 0) _speed = float.Lerp(_speed, (_offset - before) / Clock.UnscaledDelta, 0.5f);
        return true;
    }

    internal void Release()
    {
        if (IsDragged && !_isBarHeld) ScrollTo(_offset + _speed * ThrowSeconds);
        IsDragged = false;
    }

    private void ScrollTo(float at) => _targetOffset = Math.Clamp(at, 0, _maxOffset);

    // ---- frame updates ----

    /// <summary>Scrolls smoothly towards the position set by the mouse wheel or a swipe.</summary>
    internal void Animate()
    {
        IsMoving = IsDragged || _offset != _targetOffset;
        if (_offset == _targetOffset) return;
        _offset = float.Lerp(_targetOffset, _offset, MathF.Exp(-Clock.UnscaledDelta / GlideSeconds));
        if (MathF.Abs(_offset - _targetOffset) < 0.5f) _offset = _targetOffset;
    }

    /// <summary>Updates the scroll range, the content's position and the scroll bar after a layout.</summary>
    internal void UpdateLayout()
    {
        if (Content is not { IsGone: false } content) return;
        if (_attachedContent != content) AttachContent(content);
        var length = content.Area.Size[Axis];
        if (GrowsAtStart && _offset > 0 && _contentLength > 0)
        {
            var grown = length - _contentLength;
            (_offset, _targetOffset, _grabbedOffset) = (_offset + grown, _targetOffset + grown, _grabbedOffset + grown);
        }
        (_contentLength, _maxOffset) = (length, MathF.Max(0, length - ViewLength));
        if (_requestedPosition is { } share) _offset = _targetOffset = share * _maxOffset;
        if (length > 0 && ViewLength > 0) _requestedPosition = null;
        (_offset, _targetOffset) = (Math.Clamp(_offset, 0, _maxOffset), Math.Clamp(_targetOffset, 0, _maxOffset));

        // Round to whole pixels of the window, or the parts of a row would jitter relative to each other.
        var pixel = Node.WorldScale.X * Widgets.Zoom;
        var shown = MathF.Round(_offset * pixel) / pixel;
        content.Area.OffsetLow = content.Area.OffsetHigh = IsHorizontal ? new(-shown, 0) : new(0, shown);
        MoreHint?.IsOn = _offset < _maxOffset - 1;
        if (Bar is not { } bar) return;
        bar.IsOn = _maxOffset > 1;
        if (!bar.IsOn) return;
        var (size, offset, place) =
            (bar.Area.OwnSize, bar.Area.OffsetLow, (ViewLength - BarLength) * _offset / _maxOffset);
        (size[Axis], offset[Axis]) = (BarLength, IsHorizontal ? place : -place);
        (bar.Area.Size, bar.Area.OffsetLow) = (size, offset);
    }

    private float BarLength =>
        MathF.Min(ViewLength, MathF.Max(MinBarLength, ViewLength * ViewLength / MathF.Max(1, _contentLength)));

    private void AttachContent(Node content)
    {
        _attachedContent = content;
        var area = content.Area;
        area.AnchorLow = IsHorizontal ? Vector2.Zero : new(0, 1);
        area.AnchorHigh = IsHorizontal ? new(0, 1) : Vector2.One;
        area.Pivot = IsHorizontal ? new(0, 0.5f) : new(0.5f, 1);
    }
}
