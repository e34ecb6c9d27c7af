using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Aim help on enemies near, far, driving and in the scope, with the sight beside them; then its switch in each state and language.</summary>
public sealed class AimHelpScene : SkirmishScene
{
    private readonly PlayerCamera _view = new();

    public override Node Build()
    {
        Eye.Add(_view);
        return new("AimHelp") { base.Build(), new AssistedAimingController() };
    }

    public override IEnumerator<Wait> Play()
    {
        var own = Bring(Tanks.Reaper, 0, 0, heading: 0, isMine: true);
        var (near, far, driving) = (Bring(Tanks.Bertha, 8, 28, heading: 200, isMine: false), Bring(Tanks.Gremlin, -6, 90, heading: 150, isMine: false), Bring(Tanks.Gadfly, 44, 65, heading: 270, isMine: false));
        yield return Wait.Frames(2);
        Battlefield.Arm(own);
        Begin(own, near, far, driving);
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            UserSettings.Instance.Translation = language;
            UserSettings.Instance.AutomaticGunSight = AutoAimSwitcher.HeightOnly;
            var screen = BattleScreen.Build(new Desert().FromAbove);
            Scenes.Root.Add(screen);
            yield return Wait.Frames(2);
            GameManager.Instance!.SetupMyTank(own);
            GameManager.Instance.ActivateMyTankMovement();
            GameGuiManager.Instance!.Setup(own);
            GameGuiManager.Instance.ActivateGunSight();
            GameGuiManager.Instance.ActivateGunSightIndicator();
            if (language == StaticIdentifiers.EN_TRANS)
                foreach (var (name, enemy) in new[] { ("near", near), ("far", far) })
                {
                    yield return Aim(enemy, degreesBeside: 6);
                    yield return Photograph($"{name}-found");
                    yield return Aim(enemy, degreesBeside: 1.2f);
                    yield return Photograph($"{name}-held");
                    GameManager.Instance.ActivateSniper();
                    yield return Wait.Seconds(1);
                    yield return Photograph($"{name}-scope");
                    GameManager.Instance.DeactivateSniper();
                }
            for (var i = 0; i < 2; i++)
            {
                Find<AutoAimSwitcher>().OnClick();
                yield return Wait.Seconds(0.3);
                yield return Photograph($"switched-{UserSettings.Instance.AutomaticGunSight}-{language}");
            }
            if (language == StaticIdentifiers.EN_TRANS)
            {
                _view.Begin(Turn(driving, degreesBeside: 1, frames: 130));
                for (var frame = 0; frame <= 120; frame++)
                {
                    driving.Node.Position += driving.Node.Forward * (9 * Clock.Delta);
                    if (frame == 110) own.Fire();
                    if (frame is 105 or 112 or 115 or 118) yield return Photograph($"driving-{frame}");
                    else yield return Wait.Frames(1);
                }
                own.StopFire();
            }
            screen.Destroy();
            yield return Wait.Frames(2);
        }
    }

    /// <summary>Turns the view as a player with a mouse would, until the sight is so far to the right of somebody.</summary>
    private Wait Aim(VehicleController target, float degreesBeside) => Wait.For(_view.Begin(Turn(target, degreesBeside, frames: 90)));

    private IEnumerator<Wait> Turn(VehicleController target, float degreesBeside, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            var (now, wanted) = (Turns.ToAngles(Eye.Rotation), Turns.ToAngles(Turns.Looking(target.LockPosition - Eye.Position, Vector3.UnitY)));
            _view.UpdateCameraPositionByAutoAim(MathUtils.ClampAngleWithin180(wanted.Y + degreesBeside - now.Y) * 0.2f, MathUtils.ClampAngleWithin180(now.X - wanted.X) * 0.2f);
            yield return Wait.Frames(1);
        }
    }
}
