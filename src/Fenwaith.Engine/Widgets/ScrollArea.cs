namespace Fenwaith.Engine;

/// <summary>Scrolls content below its node: by wheel, by dragging, or with a bar.</summary>
/// <remarks>All lengths and distances are in the area's local units.</remarks>
public sealed class ScrollArea : Widget
{
    private const float WheelStep = 90; // scrolled distance per notch of the mouse wheel
    private const float MinDragDistance = 8; // from here on, a movement with the button down counts as a drag

    private readonly ScrollMotion _motion = new();
    private Node? _attachedContent;
    private PointerPress? _press;

    public Node? Content { get; set; }

    /// <summary>The scroll bar. It can be dragged, and is hidden when all of the content is visible.</summary>
    public Node? Bar { get; set; }

    /// <summary>A hint, such as an arrow, that is shown while there is more content to scroll to.</summary>
    public Node? MoreContentHint { get; set; }

    public bool IsHorizontal { get; set; }

    /// <summary>Whether new content is added at the start, as in a chat with the newest message on top.</summary>
    public bool GrowsAtStart { get; set; }

    /// <summary>Scroll position: x is 0 at the left, y is 1 at the top. Works before there is content.</summary>
    public Vector2 ScrollPosition
    {
        get => IsHorizontal ? new(_motion.Fraction, 1) : new(0, 1 - _motion.Fraction);
        set => _motion.RequestFraction(IsHorizontal ? value.X : 1 - value.Y);
    }

    /// <summary>Whether the content is longer than the visible part.</summary>
    public bool CanScroll => _motion.MaxOffset > 0;

    /// <summary>Whether the player is dragging the content or the bar.</summary>
    internal bool IsDragged => _press is { IsDrag: true };

    /// <summary>Whether the content is moving in this frame, which brings other buttons under the pointer.</summary>
    internal bool IsMoving { get; private set; }

    private int ScrollAxis => IsHorizontal ? Axis.X : Axis.Y;
    private float VisibleLength => Node.Area.Size[ScrollAxis];
    private ScrollBarTrack BarTrack => new(VisibleLength, _motion.ContentLength, _motion.MaxOffset);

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

    internal void BeginPress(Vector2 pointer, Node pressedNode)
    {
        _press = new(pointer, IsOnBar: pressedNode.IsAtOrBelow(Bar), IsDrag: false);
        _motion.BeginDrag();
    }

    /// <returns>Whether the pointer has moved far enough for a drag, which never ends in a click.</returns>
    internal bool TryDrag(Vector2 pointer)
    {
        if (_press is not { } press) return false;
        var movement = (pointer - press.StartPosition) / Node.WorldScale.X;
        var distance = IsHorizontal ? -movement.X : movement.Y;
        if (!press.IsDrag && MathF.Abs(distance) < MinDragDistance) return false;
        _press = press with { IsDrag = true };
        _motion.Drag(press.IsOnBar ? BarTrack.GetContentDistance(distance) : distance);
        return true;
    }

    internal void EndPress()
    {
        if (_press is { IsDrag: true, IsOnBar: false }) _motion.EndDrag();
        _press = null;
    }

    /// <summary>Continues smooth scrolling. Called once per frame, before the layout.</summary>
    internal void Animate()
    {
        IsMoving = IsDragged || _motion.IsMoving;
        _motion.Advance();
    }

    /// <summary>Moves the content to its scroll position, and places the bar. Called after each layout.</summary>
    internal void UpdateLayout()
    {
        if (Content is not { IsGone: false } content) return;
        if (_attachedContent != content)
        {
            _attachedContent = content;
            content.Area.AttachToStart(ScrollAxis);
        }
        _motion.UpdateRange(content.Area.Size[ScrollAxis], VisibleLength, GrowsAtStart);

        // Round to whole pixels of the window, or the parts of a row would jitter relative to each other.
        var pixelsPerUnit = Node.WorldScale.X * Widgets.Current.Zoom;
        var roundedOffset = MathF.Round(_motion.Offset * pixelsPerUnit) / pixelsPerUnit;
        Vector2 contentOffset = IsHorizontal ? new(-roundedOffset, 0) : new(0, roundedOffset);
        content.Area.OffsetLow = content.Area.OffsetHigh = contentOffset;
        MoreContentHint?.IsOn = _motion.Offset < _motion.MaxOffset - 1;
        if (Bar is { } bar) PlaceBar(bar);
    }

    private void PlaceBar(Node bar)
    {
        bar.IsOn = _motion.MaxOffset > 1;
        if (!bar.IsOn) return;
        var distance = BarTrack.GetBarPosition(_motion.Offset);
        var position = IsHorizontal ? distance : -distance; // y points upwards
        bar.Area.Size = bar.Area.ExplicitSize.WithAxis(ScrollAxis, BarTrack.BarLength);
        bar.Area.OffsetLow = bar.Area.OffsetLow.WithAxis(ScrollAxis, position);
    }

    /// <summary>A press of the pointer on the area. It becomes a drag once the pointer has moved.</summary>
    private readonly record struct PointerPress(Vector2 StartPosition, bool IsOnBar, bool IsDrag);
}
