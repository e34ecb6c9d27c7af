using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>Builds the bubbles of light around vehicles with a shield.</summary>
public static class ShieldVisuals
{
    /// <summary>
    /// Size of a bubble relative to the box inside it. The bubble has to contain the corners of the box, so this is a little more than the
    /// cube root of 3: the bubble's shape is x³ + y³ + z³ = 1.
    /// </summary>
    private const float BubbleRadiusFactor = 1.45f;

    private const float BubbleOpacity = 0.7f, GlareOpacity = 0.1f, FadedGlareOpacity = 0.06f;

    private static readonly Color _shieldHitColor = 0xDDF0FF;

    // The mesh of all bubbles: a superellipsoid, which is a ball that bulges towards the corners of the box inside it.
    private static readonly Lazy<Mesh> _bubbleMesh = new(() =>
    {
        var mesh = new MeshBuilder().UseFlatPaint(Color.White);
        mesh.AddBall(default, Vector3.One, detail: 2, static direction =>
            MathF.Pow(GetCube(direction.X) + GetCube(direction.Y) + GetCube(direction.Z), -1 / 3f));
        return mesh.ToMesh();

        static float GetCube(float value) => MathF.Pow(MathF.Abs(value), 3);
    });

    /// <summary>A steady bubble of light, faint in the middle and bright at its rim.</summary>
    /// <param name="halfSize">Half the size of the object inside the bubble.</param>
    public static Node CreateBubble(Vector3 halfSize, Color teamColor)
    {
        // uses alpha blending, because additive light would look white in front of bright ground
        var material = new Material(MaterialKind.Blended, teamColor.Fade(BubbleOpacity));
        material.SetNumber("_Rim", 1);
        return new Node("Bubble", scale: halfSize * BubbleRadiusFactor)
        {
            new Model { Mesh = _bubbleMesh.Value, Materials = { material } },
        };
    }

    /// <summary>A vehicle's shield, off at first. It stops shells only from outside.</summary>
    public static Node CreateShield(Vector3 halfSize, Color teamColor)
    {
        var bubbleNode = CreateBubble(halfSize, teamColor);
        bubbleNode.Tag = "Shield";
        bubbleNode.Add(new Collider { Shape = ColliderShape.Hull(_bubbleMesh.Value), IsVolume = true });
        var glareNode = CreateGlare(halfSize.Length(), teamColor);
        var hitEffect = CreateHitEffect(teamColor);
        return new("Shield", isOn: false)
        {
            new ShieldController
            {
                Model = bubbleNode.Get<Model>(),
                FadeSeconds = 0.2f,
                MaxAlpha = (int)(BubbleOpacity * 255),
                HitColor = _shieldHitColor,
                // the shield stays lit between quick hits; otherwise, it would flicker under rapid fire
                HitSeconds = 0.5f,
                FlareEmitter = glareNode,
                HitEffect = hitEffect,
            },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/ShieldUp"), Reach = 120, Volume = 0.6f, AutoPlay = true },
            bubbleNode, glareNode, hitEffect,
        };
    }

    /// <summary>Changes the colour of a shield that <see cref="CreateShield"/> has created.</summary>
    internal static void SetShieldColor(ShieldController shield, Color teamColor)
    {
        shield.Model?.OwnMaterial.Color = teamColor.Fade(BubbleOpacity);
        if (shield.FlareEmitter?.Get<Emitter>() is not { } emitter) return;
        emitter.StartColor = teamColor.Fade(GlareOpacity);
        emitter.EndColor = teamColor.Fade(FadedGlareOpacity);
    }

    private static Node CreateGlare(float size, Color teamColor) => new("Glarebgnd_emitter")
    {
        new Emitter
        {
            Shape = ParticleShape.Glow, EmissionRate = 4, Loops = true, Lifetime = 0.5f,
            StartSize = size,
            StartColor = teamColor.Fade(GlareOpacity), EndColor = teamColor.Fade(FadedGlareOpacity),
        },
    };

    private static Node CreateHitEffect(Color teamColor) => new("Struck", isOn: false)
    {
        new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.35f,
            StartSize = 1.5f, SizeCurve = GrowingSize,
            StartColor = _shieldHitColor.Fade(0.8f), EndColor = teamColor.Fade(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 10, Lifetime = 0.35f,
            StartSpeed = 9, SpreadAngle = 180, Drag = 2,
            StartSize = 0.04f,
            StartColor = _shieldHitColor, EndColor = teamColor.Fade(0),
        },
        new Speaker { Sound = Library.Find<Sound>("SOUNDS/HitShield"), Reach = 140, Volume = 0.6f, AutoPlay = true },
    };
}
