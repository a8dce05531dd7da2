/*
 * Holds the view templates for editing a profile, each typed with the controller that runs its
 * view. The static properties are filled once, when the class is initialised, so readers share the
 * same template objects. ProfileEdit takes the EditProfileItem_ templates from here for its table
 * of changes, which means they exist before that table is built.
 */
using Quillmoor.Profile.Edit;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class profile
        {
            public static ViewTemplate<AvatarFrameSelectorButtonItemCtrl> AvatarFrameSelectorButtonItem { get; } = new();
            public static ViewTemplate<AvatarSelectorButtonItemCtrl> AvatarSelectorButtonItem { get; } = new();
            public static ViewTemplate<AvatarSelectorButtonItemCtrl> AvatarSelectorButtonItem_Clan { get; } = new();
            /// <summary>
            /// One controller serves these four avatar sources, so a change to
            /// AvatarSelectorOthersCtrl reaches them all.
            /// </summary>
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorFacebook { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorGoogle { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorGravatar { get; } = new();
            public static ViewTemplate<AvatarSelectorOthersCtrl> AvatarSelectorSteam { get; } = new();
            public static ViewTemplate<CountryListItemCtrl> CountryListItem { get; } = new();
            /// <summary>
            /// The nine EditProfileItem_ views share EditProfileItemCtrl. ProfileEdit reuses some
            /// for several changes: Rename serves player and club, Emoji serves the tag lines of
            /// player, club and member.
            /// </summary>
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Avatar { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_AvatarFrame { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Country { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Delete { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Emoji { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_League { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_RecruitMode { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_Rename { get; } = new();
            public static ViewTemplate<EditProfileItemCtrl> EditProfileItem_RequiredChips { get; } = new();
            public static ViewTemplate<EditProfileRowCtrl> EditProfileRow { get; } = new();
            public static ViewTemplate<EditProfilePanelCtrl> ProfileEditPanel { get; } = new();
        }
    }
}
