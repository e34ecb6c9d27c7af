namespace Fenwaith.Engine;

/// <summary>Where a widget's <see cref="Area"/> is on the screen. All positions are in pixels.</summary>
public static class AreaOnScreen
{
    extension(Area area)
    {
        public Vector2 BottomLeft => area.GetPixel(new(0, 0));
        public Vector2 TopLeft => area.GetPixel(new(0, 1));
        public Vector2 TopRight => area.GetPixel(new(1, 1));
        public Vector2 BottomRight => area.GetPixel(new(1, 0));
        public Vector2 Centre => (area.BottomLeft + area.TopRight) / 2;

        /// <param name="point">Point of the area, from (0, 0) at the bottom left to (1, 1) at the top right.</param>
        private Vector2 GetPixel(Vector2 point)
        {
            var worldPosition = area.Node.ToWorld(new((point - area.Pivot) * area.Size, 0));
            return new(worldPosition.X, worldPosition.Y);
        }

        public bool Contains(Vector2 pixel)
        {
            var localPosition = area.Node.ToLocal(new(pixel, area.Node.Position.Z));
            var min = -area.Pivot * area.Size;
            return localPosition.X >= min.X && localPosition.Y >= min.Y
                && localPosition.X <= min.X + area.Size.X && localPosition.Y <= min.Y + area.Size.Y;
        }

        /// <summary>Returns the distance of a pixel from the upper left corner in local units, with y pointing down.</summary>
        internal Vector2 GetDistanceFromTopLeft(Vector2 pixel)
        {
            var position = area.Node.ToLocal(new(pixel, 0));
            return new(position.X + area.Pivot.X * area.Size.X, (1 - area.Pivot.Y) * area.Size.Y - position.Y);
        }
    }
}
