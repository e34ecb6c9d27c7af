namespace Fenwaith.Game;

/// <summary>
/// A mine beeps for a moment when a vehicle drives on it or a shell hits it, and bursts. The machine that moves the vehicle, or has
/// fired the shell, tells the others; each harms the vehicle of its own player only.
/// </summary>
public sealed class MineController : Component
{
    private readonly List<VehicleController> vehicles_in_mine = [];
    private TankNetwork? detected_vehicle;
    private bool detected;

    /// <summary>It beeps, or has burst already.</summary>
    internal bool IsSetOff => detected;

    public float MinDamageInPercents { get; set; } = 10;
    public float MaxDamageInPercents { get; set; } = 30;

    /// <summary>What moves on a waiting mine, and the seconds within which that begins.</summary>
    public IReadOnlyList<Motions> Animations { get; set; } = [];
    public float min_delay { get; set; }
    public float max_delay { get; set; } = 2;

    /// <summary>The warning.</summary>
    public Speaker? MineDetection { get; set; }
    public Template? ExplosionTemplate { get; set; }
    public float mine_explosion_delay { get; set; } = 1;

    /// <summary>Metres by which the explosion stands above the mine.</summary>
    public float y_offset { get; set; } = 9.5f;

    public override void Started() => After(MathUtils.RandomRange(min_delay, max_delay), () =>
    {
        foreach (var animation in Animations) animation.Play();
    });

    public override void VolumeEntered(Collider other)
    {
        if (!VehicleController.IsHarmedThrough(other)) return;
        if (other.Node.GetAbove<VehicleController>() is not { } vehicle) return;
        if (!vehicles_in_mine.Contains(vehicle)) vehicles_in_mine.Add(vehicle);
        if (!IsDecidedHere(vehicle)) return;
        if (!detected) detected_vehicle = vehicle.tankNetwork;
        DetectMine();
    }

    public override void VolumeLeft(Collider other)
    {
        if (!VehicleController.IsHarmedThrough(other)) return;
        if (other.Node.GetAbove<VehicleController>() is { } vehicle) vehicles_in_mine.Remove(vehicle);
    }

    /// <summary>Sets it off from inside, or because another player's machine says so.</summary>
    public void DetectMine()
    {
        if (detected) return;
        detected = true;
        if (MineList.Instance?.GetMyIndex(Node) is not (>= 0 and var index)) return;
        if (detected_vehicle.OrNone() is { } own) MineList.Tell(index, own);
        Begin(Explosion());
    }

    /// <param name="detected_shell">Who has shot at it.</param>
    public void DetectMine(TankNetwork? detected_shell)
    {
        if (detected || detected_shell == null || !IsDecidedHere(detected_shell.Node.Get<VehicleController>())) return;
        detected = true;
        if (MineList.Instance?.GetMyIndex(Node) is >= 0 and var index) MineList.Tell(index, detected_shell);
        Begin(Explosion());
    }

    /// <summary>Of somebody else's vehicle only a copy is here: it and its shells may touch what they have passed on his own machine.</summary>
    private static bool IsDecidedHere(VehicleController? vehicle) => GameNetwork.IsOfflineGame || vehicle is { IsLocal: true };

    private IEnumerator<Wait> Explosion()
    {
        MineDetection?.Play();
        yield return Wait.Seconds(mine_explosion_delay);
        damage_vehicles();
        if (ExplosionTemplate is { } template)
        {
            var burst = template.Make(Node.Position + new Vector3(0, y_offset, 0), Quaternion.Identity);
            burst.Destroy(TemplateUtils.GetParticleDuration(template.Sample));
        }
        Node.Destroy();
    }

    private void damage_vehicles()
    {
        foreach (var vehicle in vehicles_in_mine.ToArray()) // one that dies leaves the mine
        {
            var percent = MathUtils.RandomRange(MinDamageInPercents, MaxDamageInPercents);
            if (vehicle.IsGone || !vehicle.isMine || vehicle.ShieldActivated()) continue;
            GameManager.Instance?.HitTankByMine(vehicle, (int)(vehicle.MaxHP * (percent / 100)));
        }
    }
}
