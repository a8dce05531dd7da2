using Quillmoor.Profile;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>Who a player is, and what he can change about himself.</summary>
        public static partial class profile
        {
            public static ViewTemplate<AvatarFrameSelectorButtonItemCtrl> AvatarFrameSelectorButtonItem { get; } = new();
            public static ViewTemplate<AvatarSelectorButtonItemCtrl> AvatarSelectorButtonItem { get; } = new();
            public static ViewTemplate<AvatarSelectorButtonItemCtrl> AvatarSelectorButtonItem_Clan { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorFacebook { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorGoogle { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorGravatar { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorSteam { get; } = new();
            public static ViewTemplate<CountryListItemCtrl> CountryListItem { get; } = new();
            public static ViewTemplate<DevsProfilePanelCtrl> DevsProfilePanel { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Avatar { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_AvatarFrame { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Country { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Delete { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Emoji { get; } = new();
            public static ViewTemplate<EditProfileLanguageItemCtrl> EditProfileItem_Language { get; } = new();
            public static ViewTemplate<LanguageButtonCtrl> EditProfileItem_LanguageItem { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_League { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_RecruitMode { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Rename { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_RequiredChips { get; } = new();
            public static ViewTemplate<EditProfileRowCtrl> EditProfileRow { get; } = new();
            public static ViewTemplate<EraseAccountWindowCtrl> EraseAccountWindow { get; } = new();
            public static ViewTemplate<LikeButtonCtrl> LikeButton { get; } = new();
            public static ViewTemplate<LikeListWidgetCtrl> LikedUserList { get; } = new();
            public static ViewTemplate<LikeListWidgetItemCtrl> LikedUserListItem { get; } = new();
            public static ViewTemplate<PerformanceStatsWidgetCtrl> PerformanceStatsWidget { get; } = new();
            public static ViewTemplate<EditProfilePanelCtrl> ProfileEditPanel { get; } = new();
            public static ViewTemplate<ProfileInventoryItemCtrl> ProfileInventoryItem { get; } = new();
            public static ViewTemplate<ProfilePanelCtrl> ProfilePanel { get; } = new();
            public static ViewTemplate<ProfileStatItemCtrl> ProfileStatItem { get; } = new();
            public static ViewTemplate<ProfileStatsBestGameCtrl> ProfileStatsBestGame { get; } = new();
            public static ViewTemplate<ProfileStatsGroupCtrl> ProfileStatsGroup { get; } = new();
            public static ViewTemplate<ProfileStatsPanelCtrl> ProfileStatsPanel { get; } = new();
            public static ViewTemplate<ProfileStatsTabCtrl> ProfileStatsTab { get; } = new();
            public static ViewTemplate<ProfileTabsCtrl> ProfileTabs { get; } = new();
        }

        public static partial class popups
        {
            public static ViewTemplate<SwitchLanguageWindowCtrl> SwitchLanguageWindow { get; } = new();
        }
    }
}
