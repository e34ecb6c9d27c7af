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

    // Options
    public static readonly Phrase Controls        = new("Controls",                   "Управление");
    public static readonly Phrase CameraSpeed     = new("Camera speed",               "Скорость камеры");
    public static readonly Phrase InvertCamera    = new("Invert up and down",         "Обратить верх и низ");
    public static readonly Phrase AimByItself     = new("Aim by itself",              "Автоприцел");
    public static readonly Phrase SmoothJoystick  = new("Joystick without steps",     "Плавный джойстик");
    public static readonly Phrase PictureAndSound = new("Picture and sound",          "Картинка и звук");
    public static readonly Phrase HighQuality     = new("High graphics quality",      "Высокое качество");
    public static readonly Phrase Sound           = new("Sound",                      "Звук");
    public static readonly Phrase Music           = new("Music",                      "Музыка");
    public static readonly Phrase VoiceMessages   = new("Voice messages",             "Голосовые сообщения");
    public static readonly Phrase Voice           = new("Voice",                      "Голос");
    public static readonly Phrase Man             = new("Man",                        "Мужской");
    public static readonly Phrase Woman           = new("Woman",                      "Женский");
    public static readonly Phrase ScreenLanguage  = new("Language",                   "Язык");
    public static readonly Phrase Version         = new("Version {0}",                "Версия {0}");
}
