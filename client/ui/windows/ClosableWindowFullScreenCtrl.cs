namespace Quillmoor.Ui.Windows;

/// <summary>Stops drawing the scene while a window covers all of it.</summary>
sealed class ClosableWindowFullScreenCtrl
{
    bool _hideCalled;

    public void OnSetOptions()
    {
        _hideCalled = false;
        MetroOverlayManager.instance.CloseActiveWindow();
    }

    public void OnFinishShowAnimation()
    {
        if (!_hideCalled) SceneOverlayManager.instance.StopRender();
    }

    public void OnBeginHideAnimation()
    {
        _hideCalled = true;
        SceneOverlayManager.instance.ResumeRender();
    }
}
