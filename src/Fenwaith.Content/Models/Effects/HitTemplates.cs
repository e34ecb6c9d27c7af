namespace Fenwaith.Content;

/// <summary>Impact effects of shells and rockets. They are pooled, so they start switched off.</summary>
public static class HitTemplates
{
    [Resource("UNITS/Effects/GroundHit001_effect")]
    internal static Node BuildGroundHit() => AddHitSound(SurfaceHits.CreateGroundHit(size: 1.8f), "SOUNDS/HitGround");

    [Resource("UNITS/Effects/SceneObjectHit_effect")]
    internal static Node BuildObjectHit() => AddHitSound(SurfaceHits.CreateStoneHit(size: 1.5f), "SOUNDS/HitStone");

    [Resource("UNITS/Effects/WaterHit_effect")]
    internal static Node BuildWaterHit() => AddHitSound(SurfaceHits.CreateWaterHit(size: 1.4f), "SOUNDS/HitWater");

    [Resource("UNITS/Effects/LavaHit_effect")]
    internal static Node BuildLavaHit() => AddHitSound(SurfaceHits.CreateLavaHit(size: 1.3f), "SOUNDS/HitWater");

    [Resource("UNITS/Effects/RobotRicochet_effect")]
    internal static Node BuildRicochet() => AddHitSound(SurfaceHits.CreateRicochet(size: 1), "SOUNDS/Ricochet");

    [Resource("UNITS/Effects/RobotHit_effect")]
    internal static Node BuildVehicleHit() => AddHitSound(SurfaceHits.CreateMetalHit(size: 1.5f), "SOUNDS/HitMetal");

    [Resource("UNITS/Effects/RocketObjectHit_effect")]
    internal static Node BuildRocketHit() => AddExplosion(Explosions.Create(size: 1.5f), seconds: 2.5f, power: 60000);

    /// <summary>Adds a blast force and sounds. Far away, the explosion sounds like a rumble.</summary>
    internal static Node AddExplosion(Node effect, float seconds, float power)
    {
        Speaker nearSpeaker = new() { Sound = Library.Find<Sound>("SOUNDS/BlastNear"), Reach = 220, Volume = 0.9f, AutoPlay = true };
        Speaker farSpeaker = new() { Sound = Library.Find<Sound>("SOUNDS/BlastFar"), Reach = 600, Volume = 0.5f, AutoPlay = true };
        effect.Add(nearSpeaker);
        effect.Add(new Node("Far") { farSpeaker });
        return AddBlastForce(effect, seconds, power);
    }

    internal static Node AddBlastForce(Node effect, float seconds, float power)
    {
        List<Emitter> emitters = [];
        effect.GetBelow(emitters);
        foreach (var emitter in emitters) emitter.Duration = seconds;
        effect.Add(new Explosion { Force = power, MaxAngularAcceleration = power / 600 });
        return effect;
    }

    private static Node AddHitSound(Node effect, string soundPath)
    {
        effect.Add(new Speaker { Sound = Library.Find<Sound>(soundPath), Reach = 140, Volume = 0.6f, AutoPlay = true });
        effect.IsOn = false;
        return AddBlastForce(effect, seconds: 1.7f, power: 4000);
    }
}
