namespace Fenwaith.Content;

/// <summary>A burst of sparks from the centre of an element, for example when something has been completed.</summary>
public static class LightBurst
{
    private const int SparkCount = 18;
    private const float DurationSeconds = 1.1f, MaxDistance = 120, SparkSize = 11;

    private static readonly Color[] _colors = [Theme.PrimaryColor, Theme.SuccessColor, Color.White];

    /// <returns>The animator that plays the burst, on the node of the sparks.</returns>
    public static Animator Create()
    {
        Node[] sparks = [.. Enumerable.Range(0, SparkCount).Select(BuildSpark)];
        var fade = new Fade();
        var sparksNode = new Node("Sparks", isOn: false) { fade }.Fill().WithChildren(sparks);
        var animator = new Animator { new(DurationSeconds, AnimateSparks) };
        return animator.PlaceOn(new Node("Burst").Fill().WithChildren(sparksNode));

        static Node BuildSpark(int index)
        {
            var background = new RoundedPanel { Radius = SparkSize / 2, Color = _colors[index % _colors.Length] };
            return new Node("Spark", size: new(SparkSize)) { background }.Pin(PinPoint.Centre);
        }

        void AnimateSparks(Node _, float progress)
        {
            sparksNode.IsOn = progress is > 0 and < 1;
            fade.Opacity = 2 * (1 - progress);
            for (var i = 0; i < sparks.Length; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / sparks.Length);
                // the sparks start fast and slow down; every second one flies less far
                var distance = MaxDistance * (1 - MathF.Pow(1 - progress, 3)) * (i % 2 == 0 ? 1 : 0.62f);
                sparks[i].Area.VisualOffset = new Vector2(cos, sin) * distance;
                sparks[i].LocalScale = new(1 - progress * 0.7f);
            }
        }
    }
}
