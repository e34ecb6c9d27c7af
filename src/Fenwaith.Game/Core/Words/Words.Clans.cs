namespace Fenwaith.Game;

// Clans and their wars.
public static partial class Words
{
    public static readonly Phrase Clan            = new("Clan",                       "Клан");
    public static readonly Phrase ClanWar         = new("Clan war",                   "Война");
    public static readonly Phrase WriteToClan     = new("Write to your clan",         "Напишите клану");
    public static readonly Phrase Members         = new("Members",                    "Участники");
    public static readonly Phrase Soldier         = new("Soldier",                    "Боец");
    public static readonly Phrase Recruiter       = new("Recruiter",                  "Вербовщик");
    public static readonly Phrase Commander       = new("Commander",                  "Командир");
    public static readonly Phrase General         = new("General",                    "Генерал");
    public static readonly Phrase HandOver        = new("Hand over",                  "Передать");
    public static readonly Phrase Exclude         = new("Remove",                     "Убрать");
    public static readonly Phrase LeaveClan       = new("Leave clan",                 "Покинуть клан");
    public static readonly Phrase DisbandClan     = new("Disband clan",               "Распустить клан");
    public static readonly Phrase InviteOthers    = new("Invite",                     "Позвать");
    public static readonly Phrase InviteToClan    = new("Invite to clan",             "Позвать в клан");
    public static readonly Phrase FindMembers     = new("Find players by name and invite them to your clan.", "Найдите игрока по имени и позовите его в клан.");
    public static readonly Phrase WhatRanksDo     = new("Recruiters invite players, commanders lead wars.", "Вербовщики зовут в клан, командиры ведут войны.");
    public static readonly Phrase FindClan        = new("Find a clan",                "Найти клан");
    public static readonly Phrase ClanName        = new("Clan name",                  "Название клана");
    public static readonly Phrase NameOrNothing   = new("Clan name, or empty for all", "Название, без него — все кланы");
    public static readonly Phrase AskToJoin       = new("Ask to join",                "Подать заявку");
    public static readonly Phrase CreateClan      = new("Create a clan",              "Создать клан");
    public static readonly Phrase ClanTag         = new("Short tag, such as OWL",     "Короткий тег, например OWL");
    public static readonly Phrase Price           = new("Price",                      "Цена");
    public static readonly Phrase GetCoins        = new("Get coins",                  "Купить монеты");
    public static readonly Phrase WhatClansDo     = new("In a clan you chat together and fight wars against other clans.", "В клане общаются и вместе воюют с другими кланами.");

    public static readonly Phrase NoSuchClan      = new("No clan has that name. Check the spelling.", "Такого клана нет. Проверьте название.");

    public static readonly Phrase TeamSize        = new("Team: {0} of {1}",           "Отряд: {0} из {1}");
    public static readonly Phrase ChooseFighter   = new("Choose a member to add to the team.", "Выберите, кого взять в отряд.");
    public static readonly Phrase WriteToTeam     = new("Write to your team",         "Напишите отряду");
    public static readonly Phrase Wars            = new("Wars",                       "Войны");
    public static readonly Phrase TeamChat        = new("Team chat",                  "Чат отряда");
    public static readonly Phrase DeclareWar      = new("Declare war",                "Объявить войну");
    public static readonly Phrase AddToTeam       = new("Add to team",                "В отряд");
    public static readonly Phrase RemoveFromTeam  = new("Remove from team",           "Из отряда");
    public static readonly Phrase NoWarNear       = new("No war is planned. The general and the commanders can declare one.", "Войн пока не намечено. Объявить войну могут генерал и командиры.");
    public static readonly Phrase WarIsPlanned    = new("A war is planned. Its team is chosen in the last hour before it.", "Война намечена. Отряд выбирают в последний час перед ней.");
    public static readonly Phrase NoOpponents     = new("No other clan is free for a war right now.", "Сейчас нет кланов, свободных для войны.");
    public static readonly Phrase WarOnMap        = new("Map: {0}",                   "Карта: {0}");
    public static readonly Phrase ChooseEra       = new("Choose your era",            "Выберите эпоху");
    public static readonly Phrase WorldWarEra     = new("World War II",               "Вторая мировая");
    public static readonly Phrase ModernEra       = new("Modern era",                 "Современная эпоха");
    public static readonly Phrase WarGoesOn       = new("Ongoing battle",             "Идёт бой");
    public static readonly Phrase WarIsCounted    = new("Processing results",         "Подсчёт итогов");

    public static readonly Phrase ClanRating      = new("Clan ranking",               "Рейтинг кланов");
    public static readonly Phrase Ranking         = new("Ranking",                    "Таблица");
    public static readonly Phrase Draws           = new("Draws",                      "Ничьи");
    public static readonly Phrase Defeats         = new("Defeats",                    "Поражения");
    public static readonly Phrase Forfeits        = new("Forfeits",                   "Неявки");
    public static readonly Phrase Points          = new("Points",                     "Очки");
    public static readonly Phrase PlaceAmongClans = new("Place among all clans",      "Место среди всех кланов");
    public static readonly Phrase Prestige        = new("Prestige points",            "Очки престижа");

    // What comes of it
    public static readonly Phrase BadClanName     = new("Clan name: up to 20 letters, numbers and spaces", "Название: до 20 латинских букв, цифр и пробелов");
    public static readonly Phrase BadClanTag      = new("Clan tag: up to 3 letters or numbers",           "Тег: до трёх латинских букв или цифр");
    public static readonly Phrase ClanIsTooDear   = new("A new clan costs 1 000 000 coins",               "Новый клан стоит 1 000 000 монет");
    public static readonly Phrase ClanNameIsTaken = new("The Clan name already exists!",                  "Такой клан уже есть!");
    public static readonly Phrase ClanTagIsTaken  = new("The Clan tag already exists!",                   "Такой тег уже есть!");
    public static readonly Phrase ClanNotMade     = new("The clan couldn't be created: please try again later", "Не удалось создать клан: попробуйте позже");
    public static readonly Phrase ClanAfterBattles = new("You can create a clan after {0} battles",       "Создать клан можно после {0} боёв");
    public static readonly Phrase ClanIsFounded   = new("Congratulations! Your clan has been founded.",   "Поздравляем! Ваш клан создан.");
    public static readonly Phrase ClanIsFull      = new("A clan has up to {0} members, and this one is full.", "В клане может быть не больше {0} участников, и все места заняты.");
    public static readonly Phrase ClanIsDisbanded = new("This clan was disbanded.",                       "Этот клан распущен.");
    public static readonly Phrase ClanWasAsked    = new("Your request was sent to {0}",                   "Заявка отправлена клану {0}");
    public static readonly Phrase WasInvitedToClan = new("player {0} was invited to your clan",           "Приглашение в клан отправлено: {0}");
    public static readonly Phrase HasClanAlready  = new("this player is already a member of a Clan",      "Этот игрок уже в клане");
    public static readonly Phrase YouHaveClan     = new("you are already a member of a Clan",             "Вы уже в клане");
    public static readonly Phrase LeftClanLately  = new("You can join or found another clan an hour after leaving one.", "Вступить в другой клан или создать свой можно через час после выхода.");
    public static readonly Phrase HasLeftLately   = new("This player left a clan less than an hour ago. Please try again later.", "Этот игрок покинул клан меньше часа назад. Попробуйте позже.");
    public static readonly Phrase YouAreInClan    = new("You are now in the clan {0}.",                   "Вы теперь в клане {0}.");
    public static readonly Phrase IsInYourClan    = new("{0} is now in your clan.",                       "{0} теперь в вашем клане.");
    public static readonly Phrase InvitationIsOver = new("This invitation has ended. Ask the clan for a new one.", "Это приглашение уже не действует. Попросите у клана новое.");
    public static readonly Phrase RequestIsOver   = new("This request has been answered already.",        "На эту заявку уже ответили.");
    public static readonly Phrase AnswerWasSent   = new("Your answer was sent.",                          "Ответ отправлен.");
    public static readonly Phrase HasJoinedClan   = new("{0} has joined the clan",                        "{0} теперь в клане");
    public static readonly Phrase HasLeftClan     = new("{0} has left the clan",                          "{0} больше не в клане");
    public static readonly Phrase InvitationDeclined = new("{0} has declined the invitation",             "{0} отклоняет приглашение");
    public static readonly Phrase RequestDeclined = new("{0} was not accepted into the clan",             "Заявка отклонена: {0}");
    public static readonly Phrase YourRankIs      = new("your rank in the clan is now: {0}",              "Ваше звание в клане: {0}");
    public static readonly Phrase ExclusionDone   = new("clan exclusion has been sent",                   "Исключение из клана отправлено");
    public static readonly Phrase ExclusionFailed = new("error, your exclusion has not been sent",        "Не удалось исключить игрока из клана");
    public static readonly Phrase RankIsFull      = new("max number of this rank is {0}",                 "Больше {0} в этом звании быть не может");
    public static readonly Phrase OwnClanAttacked = new("cannot attack own Clan",                         "Нельзя напасть на свой клан");
    public static readonly Phrase ClanNotReady    = new("clan unavailable for battle",                    "Этот клан сейчас не может воевать");
    public static readonly Phrase HasWarAlready   = new("your clan has a war already",                    "У вашего клана уже есть война");
    public static readonly Phrase WarIsDeclared   = new("the war has been declared!",                     "Война объявлена!");
    public static readonly Phrase NoWarSoon       = new("the team is chosen in the last hour before a war", "Отряд выбирают в последний час перед войной");
    public static readonly Phrase TeamIsFull      = new("maximum players per team reached",               "В отряде больше нет мест");
    public static readonly Phrase OnlineOnly      = new("online players only",                            "Только те, кто в сети");
    public static readonly Phrase TeamIsEmpty     = new("your team is empty!",                            "В вашем отряде никого нет!");
    public static readonly Phrase WarIsNear       = new("the war begins in a few minutes: wait for it in the hangar", "Война начнётся через несколько минут: ждите в ангаре");
    public static readonly Phrase YouAreInTeam    = new("you have been added to the team",                "Вы в отряде");
    public static readonly Phrase NotInTeamNow    = new("you are no longer in the team",                  "Вы больше не в отряде");
    public static readonly Phrase IsInTeam        = new("{0} has been added to the team",                 "{0} теперь в отряде");
    public static readonly Phrase WarIsOff        = new("There will be no war: the clan [{0}] was disbanded.", "Войны не будет: клан [{0}] распущен.");
    public static readonly Phrase WarHasBegun     = new("The war's battle goes on without you.",          "Бой этой войны идёт без вас.");
    public static readonly Phrase WarIsCountedNow = new("Processing war results, please wait...",         "Подводим итоги войны, подождите...");
    public static readonly Phrase WarIsOver       = new("The war against [{0}] is over: {1}",             "Война с [{0}] окончена: {1}");
    public static readonly Phrase WarMayGoOn      = new("If the war's battle is still open, you'll be led there: wait in the hangar", "Если в бой войны ещё можно войти, вы попадёте туда: ждите в ангаре");
    public static readonly Phrase NotInTeam       = new("you are not a member of the team, message ignored", "Вы не в отряде, поэтому сообщение не отправлено");
}
