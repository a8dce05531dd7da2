/*
 * Shows the input controls of its markup and adds four toggles in code: two plain ones and two
 * with images, the last of which cannot be used.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

[GalleryPage("Theme", "Inputs", Order = 4)]
public partial class InputsPage : UserControl
{
    public InputsPage()
    {
        InitializeComponent();
        Util.CreateInstance(R.data.coreComponents.ToggleButton, Toggles).SetOptions(new ToggleButtonOptions { selected = true });
        // Gives this toggle a text for each state, "No" until it is selected and "Yes" after.
        var answer = new ToggleButtonOptions { defaultValue = "No", selectedValue = "Yes" };
        Util.CreateInstance(R.data.coreComponents.ToggleButton, Toggles).SetOptions(answer);
        Util.CreateInstance(R.data.coreComponents.ToggleButton_Image, Toggles).SetOptions(new ToggleButtonOptions { selected = true });
        Util.CreateInstance(R.data.coreComponents.ToggleButton_Image, Toggles).SetOptions(new ToggleButtonOptions { interactable = false });
    }
}
