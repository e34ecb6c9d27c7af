namespace Fenwaith.Game;

// In a river the own vehicle throws up water, at the end that goes first.
public partial class VehicleController
{
    /// <summary>(km/h)²</summary>
    private const float SprayFrom = 10;

    private ParticlesController? frontWaterController, backWaterController;

    public Node? front_TankInTheWater_effect { get; set; }
    public Node? back_TankInTheWater_effect { get; set; }

    protected bool isInWater { get; private set; }
    protected bool isGfxLowQuality { get; private set; }

    public void TankEnteredWater() => isInWater = isMine && !isGfxLowQuality && !IsDestroyed;

    public void TankExitedWater()
    {
        isInWater = false;
        StopWaterEmitters();
    }

    public void StopWaterEmitters()
    {
        frontWaterController?.Stop();
        backWaterController?.Stop();
    }

    /// <summary>For good.</summary>
    public void DisableWaterEmitters()
    {
        FWDebug.Log("DisableWaterEmitters " + Node.Name);
        TankExitedWater();
        SceneNodeUtils.DeActivate(front_TankInTheWater_effect);
        SceneNodeUtils.DeActivate(back_TankInTheWater_effect);
        frontWaterController?.Clear();
        backWaterController?.Clear();
    }

    /// <summary>After the sniper's view, in which the own vehicle isn't seen.</summary>
    public void RestoreEmittersState()
    {
        if (!isInWater)
        {
            StopWaterEmitters();
            return;
        }
        frontWaterController?.RestoreState();
        backWaterController?.RestoreState();
    }

    private void SetupWaterEmitters()
    {
        if (front_TankInTheWater_effect != null) frontWaterController = new(front_TankInTheWater_effect);
        if (back_TankInTheWater_effect != null) backWaterController = new(back_TankInTheWater_effect);
        StopWaterEmitters();
    }

    private void UpdateWaterEmitters(float currSpeedSquare)
    {
        if (!isInWater) return;
        var isBackward = isMovingBackward();
        Switch(frontWaterController, currSpeedSquare >= SprayFrom && !isBackward);
        Switch(backWaterController, currSpeedSquare >= SprayFrom && isBackward);

        static void Switch(ParticlesController? spray, bool isOn)
        {
            if (isOn) spray?.Play();
            else spray?.Stop();
        }
    }
}
