namespace Fenwaith.Game;

public sealed partial class OtmManager
{
    /// <summary>The label and the hit numbers of one vehicle.</summary>
    private sealed class TankItem
    {
        private const int HitNumbers = 10, HitsInWindow = 2;
        private const double WindowSeconds = 0.2;

        private readonly OtmManager _manager;
        private readonly Node tankTextTransform;
        private readonly OtmLabel otm;
        private readonly HitOTM[] otmHit = new HitOTM[HitNumbers];
        private int CheckedCountIterator, _shownHP = -1;
        private double last_checked_time = double.NegativeInfinity, _hiddenUntil;
        private bool _hasText, _hasBar;

        public TankItem(OtmManager manager, VehicleController tank, Node layer)
        {
            (_manager, tankController, tankTextTransform) = (manager, tank, tank.CameraTarget!);
            otm = (tank.IsEnemy ? manager.otmEnemyTemplate : manager.otmFriendTemplate).Make(layer).Get<OtmLabel>()!;
            otm.Triangle.Color = GameConfig.ColorOf(tank);
            otm.Node.IsOn = false;
            for (var i = 0; i < HitNumbers; i++)
            {
                otmHit[i] = manager.otmHitTemplate.Make(layer).Get<HitOTM>()!;
                otmHit[i].Setup(i, manager, tankTextTransform, otm);
            }
        }

        public VehicleController tankController { get; }
        public bool IsGone => tankController.IsGone || tankTextTransform.IsGone || otm.IsGone;

        public void Destroy()
        {
            otm.Node.Destroy();
            foreach (var hit in otmHit) hit.Node.Destroy();
        }

        public void Place()
        {
            var isShown = IsShown(out var view);
            otm.Node.IsOn = isShown;
            if (!isShown) return;
            otm.Node.Position = new(MathF.Round(view.X * Screen.Width), MathF.Round((view.Y + LabelAbove) * Screen.Height), 0);
            UpdateText();
        }

        public void ShowHit(int hitPoints)
        {
            if (Clock.Now < _hiddenUntil) return;
            if (Clock.Now >= last_checked_time + WindowSeconds) CheckedCountIterator = 0;
            if (CheckedCountIterator >= HitsInWindow) return;
            CheckedCountIterator++;
            last_checked_time = Clock.Now;
            var next = otmHit[0];
            foreach (var hit in otmHit)
                if (hit.TimeToEnd < next.TimeToEnd) next = hit;
            next.Show(hitPoints);
        }

        public void HideFor(float seconds)
        {
            _hiddenUntil = Clock.Now + seconds;
            otm.Node.IsOn = false;
            foreach (var hit in otmHit) hit.HidewithDelay(seconds);
        }

        private bool IsShown(out Vector3 view)
        {
            view = default;
            if (Clock.Now < _hiddenUntil || !tankController.IsSpotted || tankController.IsDestroyed || tankTextTransform == _manager.playerCamera?.Target) return false;
            if (tankController.IsEnemy && GameManager.Instance is not { IsGameStarted: true }) return false;
            return _manager.TryProject(tankTextTransform.Position, out view) && _manager.IsAllowed(tankController);
        }

        /// <summary>Writes only what has changed.</summary>
        private void UpdateText()
        {
            var camera = _manager.playerCamera;
            var hasBar = camera?.TankToHealtProgressbar == tankController;
            var hasText = hasBar || (camera?.TankToHealtProgressbar.OrNone() == null && camera?.NearestTankToOTM == tankController); // one plate at a time
            if ((hasText, hasBar) == (_hasText, _hasBar) && (!hasText || _shownHP == tankController.CurrentHP)) return;
            (_hasText, _hasBar, _shownHP) = (hasText, hasBar, tankController.CurrentHP);
            otm.Show(hasText ? string.Create(CultureInfo.InvariantCulture, $"{PlayerName.Shown(tankController.NickName)} ({tankController.CurrentHP}/{tankController.MaxHP})") : "", hasBar);
            if (hasText) otm.Node.MoveAmongSiblings(-1); // in front of the others
        }
    }
}
