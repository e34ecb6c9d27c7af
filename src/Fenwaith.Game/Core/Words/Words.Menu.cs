namespace Fenwaith.Game;

// The main menu: the hangar with its panels.
public static partial class Words
{
    public static readonly Phrase Play            = new("Play",                       "В бой");
    public static readonly Phrase PremiumBattles  = new("{0} premium battles left",   "Премиум-боёв: {0}");
    public static readonly Phrase DaysLeft        = new("{0} days",                   "{0} дн.");
    public static readonly Phrase HoursLeft       = new("{0} hours",                  "{0} ч.");
    public static readonly Phrase Rating          = new("Rating",                     "Рейтинг");

    // What can be upgraded
    public static readonly Phrase Cannon          = new("Cannon",                     "Пушка");
    public static readonly Phrase Missiles        = new("Missiles",                   "Ракеты");
    public static readonly Phrase Armor           = new("Armor",                      "Броня");
    public static readonly Phrase Engine          = new("Engine",                     "Мотор");
    public static readonly Phrase Sensors         = new("Sensors",                    "Сенсоры");

    // The list
    public static readonly Phrase Training        = new("Training",                   "Обучение");
    public static readonly Phrase Account         = new("Account",                    "Аккаунт");
    public static readonly Phrase Options         = new("Options",                    "Настройки");
    public static readonly Phrase Forum           = new("Forum",                      "Форум");
    public static readonly Phrase SendFeedback    = new("Send feedback",              "Написать нам");
    public static readonly Phrase PrivacyPolicy   = new("Privacy policy",             "Конфиденциальность");
}
