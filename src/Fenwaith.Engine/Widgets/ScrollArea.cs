namespace Fenwaith.Engine;

/// <summary>Scrolls content below its node, usually inside a <see cref="Clip"/>, by wheel, by dragging, or with a bar.</summary>
/// <remarks>All lengths and distances are in the area's local units.</remarks>
public sealed class ScrollArea : Widget
{
    private const float WheelStep = 90; // scrolled distance per notch of the mouse wheel
    private const float MinDragDistance = 8; // from here on, a movement with the button down counts as a drag
    private const float MinBarLength = 44;

    private readonly ScrollMotion _motion = new();
    private Node? _attachedContent;
    private float? _requestedFraction; // where to scroll, from 0 to 1, once there is any content
    private float _contentLength;
    private Vector2 _dragStartPosition;
    private bool _isBarHeld;

    public Node? Content { get; set; }

    /// <summary>The scroll bar. It can be dragged, and is hidden when all of the content is visible.</summary>
    public Node? Bar { get; set; }

    /// <summary>A hint, such as an arrow, that is shown while there is more content to scroll to.</summary>
    public Node? MoreContentHint { get; set; }

    public bool IsHorizontal { get; set; }

    /// <summary>Whether new content is added at the start, as in a chat with the newest message on top.</summary>
    public bool GrowsAtStart { get; set; }

    /// <summary>Scroll position from 0 to 1: x is 0 at the left, y is 1 at the top. It can be set before there is any content.</summary>
    public Vector2 ScrollPosition
    {
        get
        {
            var fraction = _requestedFraction ?? (CanScroll ? _motion.Offset / _motion.MaxOffset : 0);
            return IsHorizontal ? new(fraction, 1) : new(0, 1 - fraction);
        }
        set => _requestedFraction = Math.Clamp(IsHorizontal ? value.X : 1 - value.Y, 0, 1);
    }

    /// <summary>Whether the content is longer than the visible part.</summary>
    public bool CanScroll => _motion.MaxOffset > 0;

    internal float Offset => _motion.Offset; // scrolled distance from the start

    /// <summary>Whether the pointer went down on the area, and has moved far enough for a drag.</summary>
    internal bool IsDragged { get; private set; }

    /// <summary>Whether the player is dragging the content, or it is still moving from the wheel or a swipe.</summary>
    internal bool IsMoving { get; private set; }

    private int ScrollAxis => IsHorizontal ? Axis.X : Axis.Y;
    private float VisibleLength => Node.Area.Size[ScrollAxis];

    /// <summary>Length of the scroll bar, in proportion to the visible part of the content.</summary>
    private float BarLength =>
        MathF.Min(VisibleLength, MathF.Max(MinBarLength, VisibleLength * VisibleLength / MathF.Max(1, _contentLength)));

    internal override void OnActivated()
    {
        base.OnActivated();
        Widgets.Current.Layout.ScrollAreas.Add(this);
    }

    internal override void OnDeactivated()
    {
        base.OnDeactivated();
        Widgets.Current.Layout.ScrollAreas.Remove(this);
    }

    /// <summary>Scrolls just far enough to show a part of the content.</summary>
    public void ScrollIntoView(Node target)
    {
        // Distances from the start of the visible part.
        var targetStart = Node.Area.GetDistanceFromTopLeft(target.Area.TopLeft)[ScrollAxis];
        var targetEnd = Node.Area.GetDistanceFromTopLeft(target.Area.BottomRight)[ScrollAxis];
        if (targetStart < 0) _motion.ScrollTo(_motion.Offset + targetStart);
        else if (targetEnd > VisibleLength) _motion.ScrollTo(_motion.Offset + targetEnd - VisibleLength);
    }

    internal void ScrollByWheel(float notches) => _motion.ScrollBy(-notches * WheelStep);

    internal void BeginDrag(Vector2 pointer, Node grabbedNode)
    {
        _dragStartPosition = pointer;
        _motion.BeginDrag();
        IsDragged = _isBarHeld = false;
        for (var node = grabbedNode; node != null; node = node.Parent)
            if (node == Bar) _isBarHeld = true;
    }

    /// <returns>Whether the pointer has moved far enough for a drag. Releasing it doesn't count as a click then.</returns>
    internal bool TryDrag(Vector2 pointer)
    {
        var delta = (pointer - _dragStartPosition) / Node.WorldScale.X;
        var distance = IsHorizontal ? -delta.X : delta.Y;
        if (!IsDragged && MathF.Abs(distance) < MinDragDistance) return false;
        IsDragged = true;
        _motion.Drag(_isBarHeld ? GetContentDistance(distance) : distance);
        return true;
    }

    /// <summary>Converts a movement of the bar, which is opposite to that of the content, and shorter.</summary>
    private float GetContentDistance(float barDistance) => -barDistance * _motion.MaxOffset / MathF.Max(1, VisibleLength - BarLength);

    internal void Release()
    {
        if (IsDragged && !_isBarHeld) _motion.EndDrag();
        IsDragged = false;
    }

    internal void Animate()
    {
        IsMoving = IsDragged || _motion.IsMoving;
        _motion.Advance();
    }

    internal void UpdateLayout()
    {
        if (Content is not { IsGone: false } content) return;
        if (_attachedContent != content) AttachContent(content);
        UpdateRange(content.Area.Size[ScrollAxis]);

        // Round to whole pixels of the window, or the parts of a row would jitter relative to each other.
        var pixelsPerUnit = Node.WorldScale.X * Widgets.Current.Zoom;
        var roundedOffset = MathF.Round(_motion.Offset * pixelsPerUnit) / pixelsPerUnit;
        content.Area.OffsetLow = content.Area.OffsetHigh = IsHorizontal ? new(-roundedOffset, 0) : new(0, roundedOffset);
        MoreContentHint?.IsOn = _motion.Offset < _motion.MaxOffset - 1;
        if (Bar is { } bar) PlaceBar(bar);
    }

    private void UpdateRange(float length)
    {
        // Keep showing the same part, unless the player is at the start to see what is new.
        if (GrowsAtStart && _motion.Offset > 0 && _contentLength > 0) _motion.Shift(length - _contentLength);
        _contentLength = length;
        _motion.SetRange(MathF.Max(0, length - VisibleLength));
        if (_requestedFraction is { } fraction) _motion.JumpTo(fraction * _motion.MaxOffset);
        if (length > 0 && VisibleLength > 0) _requestedFraction = null;
    }

    private void PlaceBar(Node bar)
    {
        bar.IsOn = _motion.MaxOffset > 1;
        if (!bar.IsOn) return;
        var barPosition = (VisibleLength - BarLength) * _motion.Offset / _motion.MaxOffset;
        bar.Area.Size = bar.Area.ExplicitSize.WithAxis(ScrollAxis, BarLength);
        bar.Area.OffsetLow = bar.Area.OffsetLow.WithAxis(ScrollAxis, IsHorizontal ? barPosition : -barPosition); // y points upwards
    }

    /// <summary>Attaches the content to the edge at which it starts: the left or the upper one.</summary>
    private void AttachContent(Node content)
    {
        _attachedContent = content;
        var area = content.Area;
        area.AnchorLow = IsHorizontal ? Vector2.Zero : new(0, 1);
        area.AnchorHigh = IsHorizontal ? new(0, 1) : Vector2.One;
        area.Pivot = IsHorizontal ? new(0, 0.5f) : new(0.5f, 1);
    }
}
