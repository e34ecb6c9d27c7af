namespace Fenwaith.Content;

public static partial class Effects
{
    private static readonly Color _shieldHitColor = 0xDDF0FF;

    // A ball that bulges towards the corners of the box inside it. It is built only once, because every vehicle has two such bubbles.
    private static readonly Lazy<Mesh> _bubble = new(() =>
    {
        var ball = new MeshBuilder().Use(Color.White, 1);
        ball.Ball(default, Vector3.One, detail: 2, static way =>
            MathF.Pow(Cube(way.X) + Cube(way.Y) + Cube(way.Z), -1 / 3f));
        return ball.ToMesh();

        static float Cube(float part) => MathF.Pow(MathF.Abs(part), 3);
    });

    /// <summary>Radius of a bubble relative to half the size of the box inside. It is large enough for the box's corners.</summary>
    private const float BubbleRadiusFactor = 1.45f;

    /// <summary>A steady bubble of light, faint in the middle and bright at its rim.</summary>
    /// <param name="half">Half the size of the object inside the bubble.</param>
    public static Node Bubble(Vector3 half, Color side)
    {
        // blended, because added light would turn white over bright land
        var light = new Material(MaterialKind.Blended, side.Fade(0.7f));
        light.SetNumber("_Rim", 1);
        return new Node("Bubble", scale: half * BubbleRadiusFactor)
        {
            new Model { Mesh = _bubble.Value, Materials = { light } },
        };
    }

    /// <summary>Gives a shield the colour of its team before it is raised for the first time.</summary>
    internal static void PaintShield(ShieldController shield, Color side)
    {
        shield.renderer?.OwnMaterial.Color = side.Fade(0.7f);
        if (shield.FlareEmitter?.Get<Emitter>() is not { } glare) return;
        glare.StartColor = side.Fade(0.1f);
        glare.EndColor = side.Fade(0.06f);
    }

    /// <summary>A vehicle's shield, initially off. It stops shells from outside, but the vehicle inside can shoot out.</summary>
    public static Node Shield(Vector3 half, Color side)
    {
        var bubble = Bubble(half, side);
        bubble.Tag = "Shield";
        bubble.Add(new Collider { Shape = ColliderShape.Hull(_bubble.Value), IsVolume = true });
        var glare = new Node("Glarebgnd_emitter")
        {
            new Emitter
            {
                Shape = ParticleForm.Glow, Rate = 4, Loops = true, Lifetime = 0.5f,
                StartSize = half.Length(),
                StartColor = side.Fade(0.1f), EndColor = side.Fade(0.06f),
            },
        };
        var spot = new Node("Struck", on: false)
        {
            new Emitter
            {
                Shape = ParticleForm.Glow, Burst = 1, Lifetime = 0.35f,
                StartSize = 1.5f, Size = _grow,
                StartColor = _shieldHitColor.Fade(0.8f), EndColor = side.Fade(0),
            },
            new Emitter
            {
                Shape = ParticleForm.Spark, Burst = 10, Lifetime = 0.35f,
                StartSpeed = 9, Spread = 180, Drag = 2,
                StartSize = 0.04f,
                StartColor = _shieldHitColor, EndColor = side.Fade(0),
            },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/HitShield"), Reach = 140, Volume = 0.6f, AutoPlay = true },
        };
        return new("Shield", on: false)
        {
            new ShieldController
            {
                renderer = bubble.Get<Model>(),
                AnimationDelayInSec = 0.2f,
                MaxAlpha = 178,
                HitColor = _shieldHitColor,
                HitIndicatorDelayInSec = 0.5f, // the shield stays lit under rapid fire, because it would flicker otherwise
                FlareEmitter = glare,
                HitEffect = spot,
            },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/ShieldUp"), Reach = 120, Volume = 0.6f, AutoPlay = true },
            bubble, glare, spot,
        };
    }
}
