namespace Fenwaith.Content;

/// <summary>The hit marker: four short lines that close in on the crosshair, and a skull if the target was destroyed.</summary>
internal static class HitMarkerView
{
    private const float ClosingSeconds = 0.1f;

    public static Node Build()
    {
        var strokesIcon = new Icon { Shape = _strokesIcon, Color = Color.Clear };
        var skullIcon = new Icon { Shape = IconSet.Skull, Color = Color.Clear };
        var strokesNode = new Node("Strokes", size: new(54, 54)) { strokesIcon };
        var speaker = new Speaker { PitchVariation = 0.04f };
        var animator = new Animator
        {
            { Game.HitMarker.Hit, CreateHitAnimation(0.32f, Theme.TextColor, startScale: 1.3f, endScale: 1) },
            { Game.HitMarker.Ricochet, CreateHitAnimation(0.32f, Theme.MutedText.Fade(0.6f), startScale: 0.7f, endScale: 0.7f) },
            { Game.HitMarker.KillAnimation, CreateHitAnimation(1.3f, Theme.DangerColor, startScale: 1.9f, endScale: 1.25f) },
        };
        return new("HitMark", size: new(54, 54))
        {
            animator,
            strokesNode,
            new Node("Skull", position: new(0, -92, 0), size: new(38, 38)) { skullIcon },
            speaker,
            new HitMarker
            {
                Motions = animator,
                Speaker = speaker,
                HitSound = Library.Find<Sound>("SOUNDS/HitMark"),
                RicochetSound = Library.Find<Sound>("SOUNDS/GlanceMark"),
                KillSound = Library.Find<Sound>("SOUNDS/KillMark"),
                DamagedSound = Library.Find<Sound>("SOUNDS/StruckMark"),
            },
        };

        Animation CreateHitAnimation(float duration, Color color, float startScale, float endScale) => new(duration, (_, progress) =>
        {
            var closingProgress = MathF.Min(progress * duration / ClosingSeconds, 1);
            var opacity = 1 - progress * progress;
            strokesNode.LocalScale = new(float.Lerp(startScale, endScale, closingProgress));
            strokesIcon.Color = color.Fade(opacity);
            skullIcon.Color = color == Theme.DangerColor ? Theme.TextColor.Fade(opacity) : Color.Clear;
        });
    }

    private static readonly VectorIcon _strokesIcon =
        new([.. CreateStrokes(width: 3.3f, brightness: -0.85f), .. CreateStrokes(width: 1.7f, brightness: 0)]);

    private static IEnumerable<IconPart> CreateStrokes(float width, float brightness) => Enumerable.Range(0, 4).Select(i =>
    {
        var direction = new Vector2(i % 2 * 2 - 1, i / 2 * 2 - 1);
        return new IconPart([new Vector2(12) + direction * 5.5f, new Vector2(12) + direction * 10], width, IsClosed: false, brightness);
    });
}
